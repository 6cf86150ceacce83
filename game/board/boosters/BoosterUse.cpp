// What each booster does, from the spent item to the last falling piece.
#include "game/board/boosters/BoosterManager.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/watch/ShuffleManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/items/base/Item.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

/// Where a tool comes from: beside its button.
Vec3 ToolStart()
{
    return {-2, CameraHelper::BottomY() + 1, 0};
}

const char* NameOf(InventoryItemType item)
{
    switch (item) {
        case InventoryItemType::Hammer:
            return "Hammer";
        case InventoryItemType::Anvil:
            return "Anvil";
        case InventoryItemType::BoxingGlove:
            return "BoxingGlove";
        case InventoryItemType::Dice:
            return "Dice";
        default:
            return "PaintBrush";
    }
}

bool TakesBooster(const Cell& cell)
{
    return cell.HasCellItem() || (cell.HasItem() && cell.CurrentItem()->CanBeExplodedByBooster());
}

/// The tool goes with the routine, however that ends.
struct Tool {
    explicit Tool(Object& object) : Object(object) {}
    Tool(const Tool&) = delete;
    ~Tool()
    {
        if (Object) Object->Destroy();
    }
    Ref<engine::Object> Object;
};

}  // namespace

bool BoosterManager::Spend(InventoryItemType item)
{
    if (!InventoryHelper::Instance().SpendItemIfPossible(item, 1, false)) {
        SwitchToGamePlay();
        return false;
    }
    LevelLinks::BoosterUsed(NameOf(item));
    UpdateBoosterCounts();
    LevelBuilder::ActiveLevel()->IncreaseTurnNo();
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) taps->GetObject().SetActive(false);
    currentState = BoosterState::Busy;
    return true;
}

void BoosterManager::Explode(Cell& cell, Direction from, ExplodeReason reason)
{
    Level& level = *LevelBuilder::ActiveLevel();
    Ref<Item> item = cell.CurrentItem();
    if (item) {
        item->ToBeExplodedBy = reason;
        item->InformToBeExplodedBySpecialItem(nullptr, from);
    }
    level.CurrentGrid->ExplodeCell(&cell);
    if (item) item->ToBeExplodedBy = ExplodeReason::None;  // one that survived forgets it
    level.JellyItemManager.ResetExplodeCounter();
}

Routine BoosterManager::UseHammer(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::Hammer)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    Tool hammer(BoosterTools::Make("boosters/hammer", ToolStart()));
    Object& object = *hammer.Object;
    AudioManager::Play(AudioTag::BoosterHammerEnter, PlayMode::Frame);
    Vec3 target = cell->GetFrozenPosition(), way = target - object.Position();
    Vec3 beside = target + Vec3{0.75f, 0.55f, 0};
    co_await Tween::Move(object, beside, way.Length() * 0.04375f + 0.4f).SetEase(Ease::OutBack);
    AudioManager::Play(AudioTag::BoosterHammerUse, PlayMode::Frame);
    Sequence strike(object);
    strike.Append(Tween::Rotate(object, -45, 0.45f).SetEase(Ease::OutSine));
    strike.Append(Tween::Rotate(object, 60, 0.283f).SetEase(Ease::InBack));
    co_await strike;

    Explode(*cell, Direction::None, ExplodeReason::Hammer);
    BoosterTools::Burst(target);
    BoosterTools::ShakeScreen(0.08f, 0.3f, 0.3f, ShakeAnimation::Direction::XY);
    co_await Seconds{0.08 + 0.400333};
    AudioManager::Play(AudioTag::BoosterHammerExit, PlayMode::Frame);
    SwitchToGamePlay();
    co_await NextFrame{};
    falls.Release();
    co_await Tween::Move(object, ToolStart() - Vec3{1.23f, 3, 0}, 0.5f).SetEase(Ease::InBack);
}

Routine BoosterManager::UseAnvil(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::Anvil)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    MorvexGrid& grid = *cell->CurrentGrid;
    float x = cell->GetFrozenPosition().x, bottom = CameraHelper::BottomY();
    float top = grid.At(cell->X, grid.Height - 1)->GetFrozenPosition().y, start = std::max(7.f, top + 2);
    {
        Tool anvil(BoosterTools::Make("boosters/anvil", {x, start}));
        Object& object = *anvil.Object;
        AudioManager::Play(AudioTag::BoosterAnvil, PlayMode::Frame);
        Sequence fall(object);
        fall.Append(Tween::MoveY(object, top + 1.6f, (start - top - 1.6f) * 0.1f).SetEase(Ease::Linear));
        for (int row = grid.Height - 1; row >= 0; --row) {
            Cell* hit = grid.At(cell->X, row);
            fall.Append(Tween::MoveY(object, hit->GetFrozenPosition().y + 0.6f, 0.1f).SetEase(Ease::Linear));
            if (TakesBooster(*hit))
                fall.Call([this, hit = Ref<Cell>(hit)] { Explode(*hit, Direction::Up, ExplodeReason::Anvil); });
        }
        float last = grid.At(cell->X, 0)->GetFrozenPosition().y;
        fall.Append(Tween::MoveY(object, bottom, (last - bottom) * 0.1f).SetEase(Ease::Linear));
        fall.SetEase(Ease::InCubic);
        fall.Goto(0.5f, true);
        co_await fall;
    }
    BoosterTools::Burst({x, bottom + 1.95f});
    BoosterTools::ShakeScreen(0.2f, 0.3f, 0, ShakeAnimation::Direction::Y);
    co_await Seconds{0.1};
    falls.Release();
    co_await NextFrame{};
    co_await Until{[] { return !FallManager::AreThereFallingItems(); }};
    SwitchToGamePlay();
}

Routine BoosterManager::UseBoxingGlove(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::BoxingGlove)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    MorvexGrid& grid = *cell->CurrentGrid;
    Vec3 first = grid.At(0, cell->Y)->GetFrozenPosition();
    float start = std::min(-7.f, first.x - 2.5f);
    Tool glove(BoosterTools::Make("boosters/boxing_glove", {start, first.y}));
    Object& object = *glove.Object;
    AudioManager::Play(AudioTag::BoosterBoxing, PlayMode::Frame);
    Sequence punch(object);
    punch.Append(Tween::MoveX(object, first.x - 2.2f, (first.x - 2.2f - start) * 0.04f).SetEase(Ease::Linear));
    for (int column = 0; column < grid.Width; ++column) {
        Cell* hit = grid.At(column, cell->Y);
        punch.Append(Tween::MoveX(object, hit->GetFrozenPosition().x - 1.2f, 0.04f).SetEase(Ease::Linear));
        if (TakesBooster(*hit))
            punch.Call([this, hit = Ref<Cell>(hit)] { Explode(*hit, Direction::Left, ExplodeReason::BoxingGlove); });
    }
    punch.Append(Tween::MoveX(object, CameraHelper::RightX() - 1, 0.4f).SetEase(Ease::OutElastic));
    punch.Call(punch.Duration() - 0.35f,
               [] { BoosterTools::ShakeScreen(0.08f, 0.3f, 0.3f, ShakeAnimation::Direction::X); });
    punch.AppendInterval(0.1f);
    punch.Append(Tween::MoveX(object, CameraHelper::LeftX() - 1, 0.7f).SetEase(Ease::InQuart));
    co_await punch;
    falls.Release();
    SwitchToGamePlay();
}

Routine BoosterManager::UseShuffle(Ref<Cell> cell)
{
    if (!cell->HasItem() || !cell->CurrentItem()->CanShuffle() ||
        InventoryHelper::Instance().GetItemAmount(InventoryItemType::Dice) <= 0 ||
        !ShuffleManager::TryShuffle(*cell->CurrentGrid)) {
        SwitchToGamePlay();
        co_return;
    }
    Spend(InventoryItemType::Dice);
    Hold falls = FallManager::BlockFalls();
    co_await Seconds{0.9};
    SwitchToGamePlay();
}

Routine BoosterManager::UsePaintBrush(Ref<Cell> cell)
{
    Item* item = cell->CurrentItem();
    auto* dialog =
        item && item->CanBeExplodedByBooster() && item->CanBePaint()
            ? dynamic_cast<IPaintBrushDialog*>(DialogManager::Instance().ShowDialog(DialogLibrary::PaintBrushDialog))
            : nullptr;
    if (!dialog) co_return;  // the brush stays armed
    auto color = std::make_shared<MatchType>(MatchType::None);
    auto closed = MakeCompletion();
    dialog->ChooseColor([color, closed](MatchType chosen) {
        *color = chosen;
        closed->Finish();
    });
    co_await closed;
    if (*color == MatchType::None) {
        SwitchToGamePlay();
        co_return;
    }
    if (!Spend(InventoryItemType::PaintBrush)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    {
        Tool brush(BoosterTools::Make("boosters/dice", ToolStart()));
        co_await Tween::Move(*brush.Object, cell->GetFrozenPosition(), 0.2f).SetEase(Ease::OutSine);
    }
    if (auto* paintable = dynamic_cast<ICanBePaint*>(cell->CurrentItem());
        paintable && cell->CurrentItem()->CanBePaint())
        paintable->Paint(*color);
    co_await NextFrame{};
    SwitchToGamePlay();
}

}  // namespace game
