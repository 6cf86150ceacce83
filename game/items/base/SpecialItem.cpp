/*
 * Carries a special item from a hit to its removal. TryExplode starts the blast as a routine of
 * the level's attempt, and ActWhile holds the board around it and reports its end. The kind's
 * ExplodeCells does the hitting, with HitCell and SweepLines to add up `blastScore`.
 * StartAutoExplode hits the item's own cell without a tap and waits for the blast that follows.
 * AfterPoolInit clears what an earlier use has left, so new state that lasts through a blast
 * belongs there too.
 */
#include "game/items/base/SpecialItem.h"

#include "engine/core/Clock.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/ScoreManager.h"
#include "game/core/logging/LogManager.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

// While a hint is shown, the picture takes the higher order, which keeps the hint two steps behind
// it.
constexpr int HintOrder = 150, HintedOrder = 152;
constexpr float CreationDelay = 0.3f;

}  // namespace

// Its place and its life.

void SpecialItem::SetCurrentCell(Cell* cell)
{
    // Null is passed on but not remembered, so ExplodeBySpecialItem can still tell the direction
    // of a hit after the item has left its cell.
    if (cell) lastCell = cell;
    Item::SetCurrentCell(cell);
}

void SpecialItem::OnCellChanged()
{
    Item::OnCellChanged();
    if (!IsActive) DisplayComboHint(false);
}

void SpecialItem::AfterPoolInit()
{
    Item::AfterPoolInit();
    lastCell = nullptr;
    blast = {};
    CanNotJoinToCombo = SpecialItemCanOnlyExplodeSelf = jellyExploded = false;
    ShouldRecycleInstantly = true;
    blastScore = 0;
    GetObject().SetLocalScale(1);
    GetObject().SetLocalRotation(0);
    ShowShape(true);
    if (CurrentSpriteRenderer) {
        CurrentSpriteRenderer->GetObject().SetActive(true);
        CurrentSpriteRenderer->GetObject().SetLocalScale(1);
        CurrentSpriteRenderer->SetAlpha(1);
    }
}

void SpecialItem::OnBeforeRemove()
{
    // Done before the base class cleans up, because hiding the hint still reads the picture's
    // order and the current cell.
    DisplayComboHint(false);
    lastCell = nullptr;
    Item::OnBeforeRemove();
    moveToSpecialItem.ResetMe();
}

void SpecialItem::RemoveSelf()
{
    // Otherwise the item is only switched off, and stays so until RecycleAutoExplodes removes it.
    if (ShouldRecycleInstantly)
        Item::RemoveSelf();
    else
        GetObject().SetActive(false);
}

void SpecialItem::RecycleAutoExplodes()
{
    // Must be set first, or RemoveSelf would only switch the item off again.
    ShouldRecycleInstantly = true;
    RemoveSelf();
}

void SpecialItem::OnSubItemCreated()
{
    if (Cell* cell = CurrentCell()) GetObject().SetPosition(cell->GetFrozenPosition());
}

// Being hit.

bool SpecialItem::TryExplode(bool forceSameFrame)
{
    if (!Item::TryExplode(forceSameFrame)) return false;
    // A further hit during a running blast doesn't start a second one. An item that explodes only
    // itself gets no blast; StartExplode removes it.
    if (!SpecialItemCanOnlyExplodeSelf && !blast.IsRunning())
        blast = CurrentLevel->Attempt->StartRoutine(ActWhile(Blast()));
    DisplayComboHint(false);
    return true;
}

void SpecialItem::StartExplode()
{
    StopOtherAnimations();
    CountOff();
    if (SpecialItemCanOnlyExplodeSelf) RemoveSelf();
}

Routine SpecialItem::ActWhile(Routine work)
{
    Level& level = *CurrentLevel;
    // Held by the coroutine's frame, so it lasts until the work and the calls after it are done.
    Hold mechanic = FallManager::MechanicAnimation();
    level.JellyItemManager.WaitSpecialItem();
    try {
        co_await std::move(work);
    } catch (const std::exception& error) {
        // The error is logged and not passed on, so that the calls below still run and
        // WaitSpecialItem gets its counterpart.
        LogManager::Error(LogTags::LevelBuilder, "{0} failed: {1}", NameOf(GetItemType()), error.what());
    }
    level.JellyItemManager.SpecialItemEnded(jellyExploded);
    level.ExplodeEnded();
}

Routine SpecialItem::Blast()
{
    Hold ownCell = ShouldRejectFallInside() && CurrentCell() ? CurrentCell()->RejectFalls() : Hold();
    co_await ExplodeCells();
}

Routine SpecialItem::StartAutoExplode(Tween blocker)
{
    TapBlock taps = TapBlock::Take();
    co_await ActWhile(ExplodeSelf(std::move(blocker)));
}

Routine SpecialItem::ExplodeSelf(Tween blocker)
{
    // The item may be destroyed or recycled while the blocker runs, so both are checked before it
    // is touched again.
    LifeRef<SpecialItem> self(this);
    Hold falls = ShouldBlockFalls() ? FallManager::BlockFalls() : Hold();
    if (blocker) co_await blocker;
    if (!self || ReCycled) co_return;
    OnExplodeSelf();
    if (Cell* cell = CurrentCell()) ExplodeBySpecialItem(cell);
    // If the hit has reached TryExplode, the blast is running now. Waiting for it keeps the hold
    // on falls, and the caller's tap block, until it ends.
    co_await blast;
}

// Hitting others.

bool SpecialItem::ExplodeBySpecialItem(Cell* cell)
{
    if (!cell) return false;
    Item* item = cell->HasItem() ? cell->CurrentItem() : nullptr;
    Item* cover = cell->CellItem();
    // A cover takes the hit in place of the item, so it is enough by itself. Without one, the item
    // must admit hits by specials, else only the bubble shakes.
    if (!cell->Exists || (!cover && !(item && item->CanBeExplodedBySpecialItem()))) {
        cell->ShakeBubble();
        return false;
    }
    (cover ? cover : item)->PreventRaiseScore();
    if (item) {
        // Noted before the hit, while the item is still in the cell; ActWhile hands it to the
        // jelly manager at the end.
        jellyExploded |= item->GetItemType() == ItemType::Jelly;
        item->InformToBeExplodedBySpecialItem(this, lastCell ? lastCell->GetDirectionTo(cell) : Direction::None);
    }
    if (cell->CurrentGrid->ExplodeCell(cell)) return true;
    // The hit had no effect, so the stop put on the score above is lifted from whatever the cell
    // holds now.
    for (Item* left : {cell->CurrentItem(), cell->CellItem()})
        if (left) left->AllowRaiseScore();
    return false;
}

int SpecialItem::GetScoreForSpecialItem(const Item* item, const Cell* cell)
{
    // An item worth 10 in a cell whose bubble gives 5 earns 15. Another special earns 0.
    return !item || item->IsSpecialItem() ? 0 : item->GetScore() + cell->GetBubbleScoreIfPossible();
}

void SpecialItem::HitCell(Cell* cell)
{
    if (!cell) return;
    if (Kept<Item> cover = cell->CellItem(); cover && ExplodeBySpecialItem(cell)) {
        blastScore += cover->GetScore();
        return;
    }
    Kept<Item> item = cell->HasItem() ? cell->CurrentItem() : nullptr;
    // Read before the hit, because the cell may be empty afterwards.
    int score = item ? item->GetScore() : 0;
    bool scoresWithoutExploding = item && item->CanGenerateScoreWithoutExplode();
    if (ExplodeBySpecialItem(cell)) {
        blastScore += GetScoreForSpecialItem(item.Get(), cell);
    } else if (cell->HasItem()) {
        // The item has survived or refused the hit: it pays only if it scores on each try and may
        // still score this turn.
        if (cell->CurrentItem()->CanGenerateScoreOnEachTryExplode() && cell->CurrentItem()->CanGenerateScoreThisTurn())
            blastScore += score;
    } else if (scoresWithoutExploding && blastScore > 0) {
        // The hit counts as failed, yet the cell is empty now. Such a piece pays only once the
        // blast has earned something.
        blastScore += score;
    }
}

Routine SpecialItem::SweepLines(std::vector<SweepLine> lines, double secondsToFirstCell, int length)
{
    const MorvexGrid& grid = *CurrentLevel->CurrentGrid;
    // Due times add up from the start, not from each wake-up, so a slow frame causes no lasting
    // delay: cells already due are hit at once. With 0.1 seconds to the first cell, the next are
    // due at 0.17 and 0.24.
    double due = Clock::Time() + secondsToFirstCell;
    for (int distance = 1; distance <= length; ++distance, due += SecondsPerCell) {
        if (due > Clock::Time()) co_await Seconds{due - Clock::Time()};
        for (const SweepLine& line : lines)
            HitCell(grid.At(line.X + line.StepX * distance, line.Y + line.StepY * distance));
    }
}

void SpecialItem::RaiseBlastScore(Vec3 position) const
{
    ScoreManager::RaiseScore(blastScore, position);
}

void SpecialItem::RemoveAfter(double seconds)
{
    CurrentLevel->Attempt->StartRoutine(Die(seconds));
}

Routine SpecialItem::Die(double seconds)
{
    // The item may be gone before the wait is over.
    LifeRef<SpecialItem> self(this);
    co_await Seconds{seconds};
    if (self) RemoveSelf();
}

// Looks.

void SpecialItem::ShowShape(bool on)
{
    if (!RelativeContainer) return;
    RelativeContainer->SetActive(on);
    // The pose is reset on hiding as well as on showing, so no earlier movement is left in it.
    RelativeContainer->SetLocalPosition({});
    RelativeContainer->SetLocalRotation(0);
    RelativeContainer->SetLocalScale(1);
}

Tween SpecialItem::MoveToComboItem(Cell& target)
{
    StopOtherAnimations();
    CountOff();
    return moveToSpecialItem.MoveTo(*this, target);
}

void SpecialItem::ChangeSorting(Sorting sorting)
{
    if (comboHint) comboHint->SetOrder(sorting.LayerId, sorting.Order + HintOrder);
    if (CurrentSpriteRenderer) sorting.ApplyTo(*CurrentSpriteRenderer, comboHint ? HintedOrder : OwnOrder());
}

void SpecialItem::BringToFront()
{
    if (CurrentSpriteRenderer)
        CurrentSpriteRenderer->SetOrder(DefinedSortingsExtensions::GetSorting(DefinedSorting::Collecting).LayerId,
                                        15000);
}

void SpecialItem::DisplayComboHint(bool canGenerateCombo)
{
    // Past this line the state really changes, so the branch that hides can rely on `comboHint`
    // being set.
    if (canGenerateCombo == bool(comboHint)) return;
    if (canGenerateCombo) {
        comboHint =
            dynamic_cast<SortingParticlePlayer*>(ParticlePool::PlayParticle(ParticlePool::ComboHintParticle, *this));
        // Null when no particle was played or it can't be sorted; the item then goes without a
        // hint and keeps its order.
        if (!comboHint) return;
        comboHint->GetObject().SetLocalScale(1);
    } else {
        // Puts the fading hint behind the item's base order: a picture at 1152 sends it to 998.
        if (CurrentSpriteRenderer)
            comboHint->SetOrder(CurrentSpriteRenderer->layer, CurrentSpriteRenderer->order - HintedOrder - 2);
        comboHint->SoftStop();
        comboHint = nullptr;
    }
    // Comes after `comboHint` has changed, because ChangeSorting chooses the picture's order by
    // it.
    if (Cell* cell = CurrentCell()) ChangeSorting(DefinedSortingsExtensions::GetItemSorting(cell->Y));
}

void SpecialItem::PlaySpecialItemCreationAnimation()
{
    // The picture stays hidden until Appear shows it 0.3 seconds later, if the item still lives.
    if (CurrentSpriteRenderer) CurrentSpriteRenderer->GetObject().SetActive(false);
    Tween::After(
        CreationDelay,
        [self = LifeRef<SpecialItem>(this)] {
            if (self) self->Appear();
        },
        this);
}

void SpecialItem::Appear()
{
    ParticlePool::PlayParticle(ParticlePool::SpecialItemCreationParticle, *this);
    if (!CurrentSpriteRenderer) return;
    Object& picture = CurrentSpriteRenderer->GetObject();
    picture.SetActive(true);
    // Grows from 0.6 to full size, overshooting a little before it settles.
    picture.SetLocalScale(0.6f);
    Tween::Scale(picture, 1, 0.32f).SetEase(Ease::OutBack, 5);
}

}  // namespace game
