// What each booster does, from the spent item to the last falling piece.
#include "game/board/boosters/AnvilBooster.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/boosters/BoxingGloveBooster.h"
#include "game/board/boosters/HammerBooster2D.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelListener.h"
#include "game/board/watch/ShuffleManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/items/base/Item.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

/// Where a tool comes from: beside its button.
Vec3 ToolStart()
{
    return {-2, CameraHelper::BottomY() + 1, 0};
}

// Decides whether a cell on the tool's way gets a hit: a cell item is enough by itself, while an
// ordinary item must also allow explosion by boosters.
bool TakesBooster(const Cell& cell)
{
    return cell.HasCellItem() || (cell.HasItem() && cell.CurrentItem()->CanBeExplodedByBooster());
}

/// The tool goes with the routine, however that ends.
template <class T>
struct Tool : Ref<T> {
    // A copy would destroy the same object a second time, hence the deleted copy constructor.
    Tool(T& made) : Ref<T>(made) {}
    Tool(const Tool&) = delete;
    ~Tool()
    {
        if (T* tool = this->Get()) tool->GetObject().Destroy();
    }
};

}  // namespace

// The gate of every booster. On failure it has already returned to play, so a caller only has to
// leave. On success the use is reported, the turn is counted, cell taps are switched off and the
// state is Busy, which lasts until the caller runs SwitchToGamePlay.
bool BoosterManager::Spend(InventoryItemType item)
{
    if (!InventoryHelper::Instance().SpendItemIfPossible(item, 1, false)) {
        SwitchToGamePlay();
        return false;
    }
    LevelListeners.Tell(&ILevelListener::BoosterUsed,
                        std::string(item == InventoryItemType::Dice ? "Dice" : TermOf(item)));
    UpdateBoosterCounts();
    LevelBuilder::ActiveLevel()->IncreaseTurnNo();
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) taps->GetObject().SetActive(false);
    currentState = BoosterState::Busy;
    return true;
}

void BoosterManager::Explode(Cell& cell, Direction from, ExplodeReason reason)
{
    Level& level = *LevelBuilder::ActiveLevel();
    // Held as a Ref because the explosion can destroy the item; the test after ExplodeCell then
    // finds it empty. Reason and direction are set beforehand so that the item has them while it
    // explodes.
    Ref<Item> item = cell.CurrentItem();
    if (item) {
        item->ToBeExplodedBy = reason;
        item->InformToBeExplodedBySpecialItem(nullptr, from);
    }
    level.CurrentGrid->ExplodeCell(&cell);
    if (item) item->ToBeExplodedBy = ExplodeReason::None;  // one that survived forgets it
    // Reset after every hit, so the count does not run on from one cell of an anvil's column or a
    // glove's row to the next.
    level.JellyItemManager.ResetExplodeCounter();
}

Routine BoosterManager::UseHammer(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::Hammer)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    Tool hammer(HammerBooster2D::Make(ToolStart()));
    co_await hammer->PlayIn(cell->GetFrozenPosition(),
                            [this, cell] { Explode(*cell, Direction::None, ExplodeReason::Hammer); });
    co_await Seconds{0.400333};
    // The hammer leaves while play already goes on. The tween is awaited only at the end, because
    // the tool is destroyed when the routine finishes.
    Tween out = hammer->PlayOut(ToolStart());
    SwitchToGamePlay();
    co_await NextFrame{};
    falls.Release();
    co_await out;
}

// Drops the anvil through the tapped cell's whole column, from the highest row to row 0, hitting
// each cell that takes a booster. Falls stay blocked until the anvil is gone, so the pieces keep
// their places while it passes.
Routine BoosterManager::UseAnvil(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::Anvil)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    MorvexGrid& grid = *cell->CurrentGrid;
    float x = cell->GetFrozenPosition().x, bottom = CameraHelper::BottomY();
    // Starts at least 2 above the top cell and never below 7. With the top cell at 4, the start is
    // 7 and the first stretch goes down to 5.6 in (7 - 4 - 1.6) * 0.1 = 0.14 seconds.
    float top = grid.At(cell->X, grid.Height - 1)->GetFrozenPosition().y, start = std::max(7.f, top + 2);
    {
        Tool anvil(AnvilBooster::Make({x, start}));
        Object& object = anvil->GetObject();
        Sequence fall(object);
        fall.Append(Tween::MoveY(object, top + 1.6f, (start - top - 1.6f) * 0.1f).SetEase(Ease::Linear));
        for (int row = grid.Height - 1; row >= 0; --row) {
            Cell* hit = grid.At(cell->X, row);
            fall.Append(Tween::MoveY(object, hit->GetFrozenPosition().y + 0.6f, 0.1f).SetEase(Ease::Linear));
            // Which cells are hit is settled here, before the anvil moves; each blow comes when
            // the anvil is 0.6 above its cell.
            if (TakesBooster(*hit))
                fall.Call([this, hit = Ref<Cell>(hit)] { Explode(*hit, Direction::Up, ExplodeReason::Anvil); });
        }
        float last = grid.At(cell->X, 0)->GetFrozenPosition().y;
        fall.Append(Tween::MoveY(object, bottom, (last - bottom) * 0.1f).SetEase(Ease::Linear));
        // The pieces are linear so that this one ease over the whole sequence makes a single
        // accelerating fall instead of a jerk at every row.
        fall.SetEase(Ease::InCubic);
        // Skips the first half second, where InCubic hardly moves.
        fall.Goto(0.5f, true);
        co_await fall;
        anvil->PlayHit();
        co_await anvil->GetWaiter();
    }
    co_await Seconds{0.1};
    falls.Release();
    // The frame lets released pieces start falling; without it the wait below could find none and
    // end at once. Play resumes only after they have landed.
    co_await NextFrame{};
    co_await Until{[] { return !FallManager::AreThereFallingItems(); }};
    SwitchToGamePlay();
}

// Punches through the tapped cell's row from column 0 to the right, then draws back to the left.
// Falls stay blocked until the glove has gone the whole way back.
Routine BoosterManager::UseBoxingGlove(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::BoxingGlove)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    MorvexGrid& grid = *cell->CurrentGrid;
    Vec3 first = grid.At(0, cell->Y)->GetFrozenPosition();
    // At least 2.5 left of the first cell and never right of -7. With that cell at -3, the start
    // is -7 and the approach to -5.2 takes 1.8 * 0.04 = 0.072 seconds.
    float start = std::min(-7.f, first.x - 2.5f);
    Tool glove(BoxingGloveBooster::Make({start, first.y}));
    Object& object = glove->GetObject();
    Sequence punch(object);
    punch.Append(Tween::MoveX(object, first.x - 2.2f, (first.x - 2.2f - start) * 0.04f).SetEase(Ease::Linear));
    for (int column = 0; column < grid.Width; ++column) {
        Cell* hit = grid.At(column, cell->Y);
        punch.Append(Tween::MoveX(object, hit->GetFrozenPosition().x - 1.2f, 0.04f).SetEase(Ease::Linear));
        if (TakesBooster(*hit))
            punch.Call([this, hit = Ref<Cell>(hit)] { Explode(*hit, Direction::Left, ExplodeReason::BoxingGlove); });
    }
    punch.Append(Tween::MoveX(object, CameraHelper::RightX() - 1, 0.4f).SetEase(Ease::OutElastic));
    // Measured back from the end of the 0.4 second stretch just appended, so the screen shakes
    // 0.05 seconds into it.
    punch.Call(punch.Duration() - 0.35f, Call(*glove, &BoxingGloveBooster::ShakeScreen));
    punch.AppendInterval(0.1f);
    punch.Call(Call(*glove, &BoxingGloveBooster::PlayAnimationOut));
    punch.Append(Tween::MoveX(object, CameraHelper::LeftX() - 1, 0.7f).SetEase(Ease::InQuart));
    // Covers the row at 0.04 seconds a column plus 0.2 more: 0.56 seconds for nine columns.
    glove->PlayAnimationIn(float(grid.Width) * 0.04f + 0.2f);
    co_await punch;
    falls.Release();
    SwitchToGamePlay();
}

Routine BoosterManager::UseShuffle(Ref<Cell> cell)
{
    // The order matters: TryShuffle acts on the board, so it comes last, after the item and the
    // stock have been checked. The die is paid for only once the shuffle has succeeded, so a
    // refused one costs nothing.
    if (!cell->HasItem() || !cell->CurrentItem()->CanShuffle() ||
        InventoryHelper::Instance().GetItemAmount(InventoryItemType::Dice) <= 0 ||
        !ShuffleManager::TryShuffle(*cell->CurrentGrid)) {
        SwitchToGamePlay();
        co_return;
    }
    // The result can be ignored, as the stock was checked above.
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
    // Shared with the dialog's callback, which may outlive this routine. None still standing after
    // the dialog closes means no colour was chosen, and the brush is put down unspent.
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
        // This block ends before the painting, so the brush has vanished when the colour changes.
        Object& object = Object::Create("PaintBrush");
        object.SetPosition(ToolStart());
        Tool brush(object.Add<SpriteRenderer>(Sprites::Get("boosters/paint_brush"), Layer::UI, 310));
        co_await Tween::Move(object, cell->GetFrozenPosition(), 0.2f).SetEase(Ease::OutSine);
    }
    // The item is fetched afresh, because the pointer from the start may be stale after the dialog
    // and the flight.
    if (auto* paintable = dynamic_cast<ICanBePaint*>(cell->CurrentItem());
        paintable && cell->CurrentItem()->CanBePaint())
        paintable->Paint(*color);
    co_await NextFrame{};
    SwitchToGamePlay();
}

}  // namespace game
