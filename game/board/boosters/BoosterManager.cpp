/*
 * Takes a booster from the tap on its button to its effect on the board. `ItemClicked` arms it,
 * puts it down or offers a purchase; `CellTapped` checks the target, and `UseBooster` starts the
 * routine for the current state on the level's attempt. Those routines pay through `Spend`, which
 * sets the state to `Busy`, and return to play through `SwitchToGamePlay`. While the state is
 * `Busy`, clicks on boosters are ignored and nothing can be cancelled. Hammer, anvil and glove
 * share `Explode` for the cells they hit.
 */
#include "game/board/boosters/BoosterManager.h"

#include <algorithm>

#include "engine/routines/Question.h"
#include "game/board/boosters/AnvilBooster.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/boosters/BoxingGloveBooster.h"
#include "game/board/boosters/HammerBooster2D.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelListener.h"
#include "game/board/watch/HintManager.h"
#include "game/board/watch/ShuffleManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/items/base/Item.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

using State = BoosterManager::BoosterState;

int IndexOf(InventoryItemType item)
{
    auto booster = std::ranges::find(BoosterManager::Boosters, item);
    // An item that isn't in the list gives 0 as well, the index of the first booster.
    return booster == std::end(BoosterManager::Boosters) ? 0 : int(booster - BoosterManager::Boosters);
}

void SwitchListeners(bool booster)
{
    // Just one of the two listeners is active after this, so a tap reaches either the booster or
    // the normal game. Either may be missing.
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) taps->GetObject().SetActive(booster);
    if (TapListener* taps = TapListener::Instance()) taps->GetObject().SetActive(!booster);
}

/// Where a tool comes from: beside its button.
Vec3 ToolStart()
{
    return {-2, CameraHelper::BottomY() + 1, 0};
}

bool TakesBooster(const Cell& cell)
{
    // The anvil and the glove ask this for each cell on their way and pass over those that say no.
    return cell.HasCellItem() || (cell.HasItem() && cell.CurrentItem()->CanBeExplodedByBooster());
}

/// The tool goes with the routine, however that ends.
template <class T>
struct Tool : Ref<T> {
    Tool(T& made) : Ref<T>(made) {}
    Tool(const Tool&) = delete;
    ~Tool()
    {
        // The tool may have been destroyed already by something else, so the reference is checked
        // first.
        if (T* tool = this->Get()) tool->GetObject().Destroy();
    }
};

}  // namespace

void BoosterManager::FirstFrame()
{
    CheckLockStates();
    UpdateBoosterCounts();
}

void BoosterManager::CheckLockStates()
{
    // The player stands one level beyond the highest won: after winning level 24, the locks are
    // those of level 25.
    Buttons.ShowLocks(GameLinks::ForceShowTutorials ? LevelBuilder::CurrentLevelNo
                                                    : LevelHelper::Instance().GetHighestLevelUserWon() + 1);
}

void BoosterManager::ButtonClicked(int index)
{
    // The index is turned straight into a state, so the first states of `BoosterState` must keep
    // the order of `Boosters`.
    ItemClicked(Boosters[index], BoosterState(index));
}

void BoosterManager::ItemClicked(InventoryItemType item, BoosterState state)
{
    if (currentState == State::Busy || ButtonsLocked || FallManager::AreFallsBlocked() ||
        FallManager::AreThereFallingItems() || FallManager::AreThereMechanicAnimations())
        return;
    // Taken out before it is called, so it runs once and may set a new listener. It is told even
    // if the level then turns out to accept no booster.
    if (auto told = std::exchange(OnItemClicked, nullptr)) told();
    Level* level = LevelBuilder::ActiveLevel();
    if (!level || level->MovesLeft() <= 0 || level->IsWon() || level->IsGoalsCompleted() || level->IsActionDue())
        return;
    if (InventoryHelper::Instance().GetItemAmount(item) <= 0) {
        OfferPurchase(item);
    } else if (state != currentState) {
        // Also reached with another booster armed, which is replaced directly. A click on the
        // armed one puts it down below.
        SwitchToBoosterState(item, state);
    } else {
        SwitchToGamePlay();
    }
}

void BoosterManager::SwitchToBoosterState(InventoryItemType item, BoosterState state)
{
    currentState = state;
    SwitchListeners(true);
    HintManager::Instance().DisableHints();
    Armed(item);
    Buttons.Arm(IndexOf(item));
}

void BoosterManager::SwitchToGamePlay()
{
    currentState = State::InGamePlay;
    PlayGoesOn();
    SwitchListeners(false);
    if (Level* level = LevelBuilder::ActiveLevel(); level && !level->IsWon()) HintManager::Instance().EnableHints();
    PutDown();
    Buttons.Disarm();
    // Opens the buttons again that `Arm` closed, as `Disarm` doesn't do that.
    CheckLockStates();
}

bool BoosterManager::ShouldCancellSelectedItem()
{
    // A busy booster has been paid for and is at work, so it can't be taken back.
    if (currentState == State::Busy || currentState == State::InGamePlay) return false;
    SwitchToGamePlay();
    return true;
}

void BoosterManager::SceneReloadedSetups(Level&)
{
    // Lifts a block that a purchase dialog may have left behind.
    purchaseTaps.Release();
    SwitchToGamePlay();
}

void BoosterManager::CellTapped(Cell& cell)
{
    if (!cell.Exists) return;
    Item* item = cell.HasItem() ? cell.CurrentItem() : nullptr;
    // A cell item is accepted with every booster. Otherwise there must be an item that isn't
    // special, and the shuffle also wants one that can be shuffled.
    bool accepted = cell.HasCellItem() ||
                    (item && !item->IsSpecialItem() && (currentState != State::InShuffle || item->CanShuffle()));
    if (accepted && CanBeUsedOn(cell)) UseBooster(cell);
}

bool BoosterManager::CanBeUsedOn(const Cell& cell) const
{
    if (cell.HasCellItem()) return true;
    // Relies on `CellTapped` having made sure that a cell without a cell item does have an item.
    const Item& item = *cell.CurrentItem();
    switch (currentState) {
        case State::InHammer:
            return item.BoosterHammerCanBeUsed();
        case State::InAnvil:
            return item.BoosterAnvilCanBeUsed();
        case State::InBoxingGlove:
            return item.BoosterBoxingGloveCanBeUsed();
        case State::InPaintBrushState:
            return item.CanBeExplodedByBooster() && item.CanBePaint();
        default:
            return true;
    }
}

void BoosterManager::UseBooster(Cell& cell)
{
    // The button is put back at once, but `currentState` keeps naming the booster, since the
    // switch below chooses by it and `Spend` changes it only later.
    PutDown();
    Buttons.Disarm();
    Attempt& attempt = *LevelBuilder::ActiveLevel()->Attempt;
    switch (currentState) {
        case State::InHammer:
            attempt.StartRoutine(UseHammer(cell));
            break;
        case State::InAnvil:
            attempt.StartRoutine(UseAnvil(cell));
            break;
        case State::InBoxingGlove:
            attempt.StartRoutine(UseBoxingGlove(cell));
            break;
        case State::InShuffle:
            attempt.StartRoutine(UseShuffle(cell));
            break;
        case State::InPaintBrushState:
            attempt.StartRoutine(UsePaintBrush(cell));
            break;
        case State::Busy:
        case State::InGamePlay:
            return;
    }
    FallManager::StartRunning();
}

void BoosterManager::OfferPurchase(InventoryItemType item)
{
    auto* dialog =
        dynamic_cast<IBuyResourcesDialog*>(DialogManager::Instance().ShowDialog(DialogLibrary::BuyResourcesDialog));
    if (!dialog) return;
    // Keeps taps off the board while the dialog is open; the answer below releases them.
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) purchaseTaps = taps->BlockTaps();
    // The manager may be gone by the time the dialog answers, hence the checked reference. After a
    // purchase the button of what was bought is clicked for the player, which arms it; `None` just
    // gives the taps back.
    dialog->SetResourceItem(item, [self = Ref<BoosterManager>(this)](InventoryItemType bought) {
        if (!self) return;
        self->purchaseTaps.Release();
        self->UpdateBoosterCounts();
        if (bought != InventoryItemType::None) self->ButtonClicked(IndexOf(bought));
    });
}

bool BoosterManager::Spend(InventoryItemType item)
{
    // If payment fails, play has already been restored when this returns false, so the routines
    // can simply end.
    if (!InventoryHelper::Instance().SpendItemIfPossible(item, 1, Sync::WithNext)) {
        SwitchToGamePlay();
        return false;
    }
    LevelListeners.Tell(&ILevelListener::BoosterUsed,
                        std::string(item == InventoryItemType::Dice ? "Dice" : TermOf(item)));
    UpdateBoosterCounts();
    LevelBuilder::ActiveLevel()->IncreaseTurnNo();
    // No second cell can be chosen while the tool is at work; `SwitchToGamePlay` brings the normal
    // listener back.
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) taps->GetObject().SetActive(false);
    currentState = BoosterState::Busy;
    return true;
}

void BoosterManager::Explode(Cell& cell, Direction from, ExplodeReason reason)
{
    Level& level = *LevelBuilder::ActiveLevel();
    // Held as a reference that notices when the item is destroyed, because the explosion may do
    // that. It is empty from the start when the cell has only a cell item, which still explodes.
    Ref<Item> item = cell.CurrentItem();
    if (item) {
        // The reason has to be set before the item is informed and the cell explodes, so that it
        // can be read during both.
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
    // Items must not drop while the tool is on its way, or it would hit other cells than those it
    // was aimed at.
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    Tool hammer(HammerBooster2D::Make(ToolStart()));
    co_await hammer->PlayIn(cell->GetFrozenPosition(),
                            [this, cell] { Explode(*cell, Direction::None, ExplodeReason::Hammer); });
    co_await Seconds{0.400333};
    Tween out = hammer->PlayOut(ToolStart());
    // Play resumes while the hammer is still leaving. The falls stay blocked one frame longer, and
    // until then `ItemClicked` refuses clicks.
    SwitchToGamePlay();
    co_await NextFrame{};
    falls.Release();
    // The hammer is destroyed when the routine ends, so its way out has to be awaited.
    co_await out;
}

Routine BoosterManager::UseAnvil(Ref<Cell> cell)
{
    if (!Spend(InventoryItemType::Anvil)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    MorvexGrid& grid = *cell->CurrentGrid;
    float x = cell->GetFrozenPosition().x, bottom = CameraHelper::BottomY();
    // The anvil starts at least 2 above the top row, but never below 7: a top of 4.5 gives 7, a
    // top of 6 gives 8.
    float top = grid.At(cell->X, grid.Height - 1)->GetFrozenPosition().y, start = std::max(7.f, top + 2);
    {
        // The braces end the anvil's life right after its landing, before the falls are released.
        Tool anvil(AnvilBooster::Make({x, start}));
        Object& object = anvil->GetObject();
        Sequence fall(object);
        // Takes 0.1 seconds per unit: from 7 down to 5.6 above a top row at 4 is 0.14 seconds.
        fall.Append(Tween::MoveY(object, top + 1.6f, (start - top - 1.6f) * 0.1f).SetEase(Ease::Linear));
        for (int row = grid.Height - 1; row >= 0; --row) {
            Cell* hit = grid.At(cell->X, row);
            fall.Append(Tween::MoveY(object, hit->GetFrozenPosition().y + 0.6f, 0.1f).SetEase(Ease::Linear));
            // Follows the move to this row, so each cell explodes as the anvil reaches it, from
            // the top row down.
            if (TakesBooster(*hit))
                fall.Call([this, hit = Ref<Cell>(hit)] { Explode(*hit, Direction::Up, ExplodeReason::Anvil); });
        }
        fall.Call([anvil = Ref<AnvilBooster>(anvil)] { anvil->FallBehindPanel(); });
        float last = grid.At(cell->X, 0)->GetFrozenPosition().y;
        fall.Append(Tween::MoveY(object, bottom, (last - bottom) * 0.1f).SetEase(Ease::Linear));
        // The steps are linear so that this one curve can speed up the whole fall, without a jerk
        // at each row.
        fall.SetEase(Ease::InCubic);
        fall.Goto(0.5f);
        co_await fall;
        anvil->PlayHit();
        co_await anvil->GetWaiter();
    }
    co_await Seconds{0.1};
    falls.Release();
    // The falls need a frame to begin; asked at once, the check below could find nothing falling
    // and end too early.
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
    // Starts at -7 or further left: a first column at -4 gives -7, one at -5 gives -7.5.
    float start = std::min(-7.f, first.x - 2.5f);
    Tool glove(BoxingGloveBooster::Make({start, first.y}));
    Object& object = glove->GetObject();
    Sequence punch(object);
    punch.Append(Tween::MoveX(object, first.x - 2.2f, (first.x - 2.2f - start) * 0.04f).SetEase(Ease::Linear));
    // Works through the whole row of the tapped cell from left to right, whichever column was
    // tapped.
    for (int column = 0; column < grid.Width; ++column) {
        Cell* hit = grid.At(column, cell->Y);
        punch.Append(Tween::MoveX(object, hit->GetFrozenPosition().x - 1.2f, 0.04f).SetEase(Ease::Linear));
        if (TakesBooster(*hit))
            punch.Call([this, hit = Ref<Cell>(hit)] { Explode(*hit, Direction::Left, ExplodeReason::BoxingGlove); });
    }
    punch.Append(Tween::MoveX(object, CameraHelper::RightX() - 1, 0.4f).SetEase(Ease::OutElastic));
    // Placed by time, not appended: 0.35 seconds before the end so far is 0.05 seconds into the
    // elastic move of 0.4. The pause and the way back must therefore be added afterwards.
    punch.Call(punch.Duration() - 0.35f, Call(*glove, &BoxingGloveBooster::ShakeScreen));
    punch.AppendInterval(0.1f);
    punch.Call(Call(*glove, &BoxingGloveBooster::PlayAnimationOut));
    punch.Append(Tween::MoveX(object, CameraHelper::LeftX() - 1, 0.7f).SetEase(Ease::InQuart));
    // Runs alongside the punch and is as long as its way over the columns plus 0.2 seconds: 0.56
    // for a width of 9.
    glove->PlayAnimationIn(float(grid.Width) * 0.04f + 0.2f);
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
    // Paid after the effect, unlike the other boosters, so a board that can't be shuffled costs
    // nothing. The stock was checked just above, which is why the result isn't looked at.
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
    Question<MatchType> question(MatchType::None);
    dialog->ChooseColor(question.Answerer());
    const MatchType color = co_await question;
    // No colour was chosen, so the brush is put away unspent.
    if (color == MatchType::None) {
        SwitchToGamePlay();
        co_return;
    }
    if (!Spend(InventoryItemType::PaintBrush)) co_return;
    Hold falls = FallManager::BlockFalls();
    co_await NextFrame{};
    {
        Object& object = Object::Create("PaintBrush");
        object.SetPosition(ToolStart());
        // The brush disappears at the closing brace, as soon as it arrives and before the item
        // changes colour.
        Tool brush(object.Add<SpriteRenderer>(Sprites::Get("boosters/tool_paint_brush"), Layer::UI, 310));
        co_await Tween::Move(object, cell->GetFrozenPosition(), 0.2f).SetEase(Ease::OutSine);
    }
    // The item is looked up again, because frames have passed since the dialog opened and the cell
    // may hold another one or none.
    if (auto* paintable = dynamic_cast<ICanBePaint*>(cell->CurrentItem());
        paintable && cell->CurrentItem()->CanBePaint())
        paintable->Paint(color);
    co_await NextFrame{};
    SwitchToGamePlay();
}

}  // namespace game
