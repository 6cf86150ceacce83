/*
 * Holds the behaviour that board pieces share: their link with a cell, their count in the level,
 * hits, falls, and the ways to leave. Exploding and both ways of collecting stop running
 * animations and end in Disappear, which shows the effects before RemoveSelf returns the object to
 * the pool. ReCycled and countedOnBoard keep a second removal or count without effect, and
 * AfterPoolInit resets the state for the next use.
 */
#include "game/items/base/Item.h"

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/falls/FallAnimation.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/ScoreManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/core/logging/LogManager.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/playscreen/animations/ShuffleAnimation.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

void Item::SetCurrentCell(Cell* cell)
{
    Cell* old = CurrentCell();
    if (old == cell) return;
    // Stored before the cells are told: a call back from them with the same cell then ends at the
    // check above.
    currentCell = cell;
    // Another item may have taken the old cell already; that one must stay.
    if (old && old->CurrentItem() == this) old->SetCurrentItem(nullptr);
    if (cell) cell->SetCurrentItem(this);
    OnCellChanged();
    // Parts follow by their offset: with the item at (3, 4), a part with offset (1, 0) goes to (4,
    // 4).
    for (auto& part : FakeItems)
        part->SetCurrentCell(cell ? cell->CurrentGrid->At(cell->X + part->Offset.X, cell->Y + part->Offset.Y)
                                  : nullptr);
}

void Item::OnCellChanged()
{
    Cell* cell = CurrentCell();
    if (!cell) return;
    IsActive = !cell->HasCellItem();
    Sorting sorting = DefinedSortingsExtensions::GetItemSorting(cell->Y);
    ChangeSorting(sorting);
    if (CanCastShadowComponent* shadow = GetShadowCaster(); shadow && shadow->ShadowSpriteRenderer)
        sorting.ApplyTo(*shadow->ShadowSpriteRenderer, -1);
}

void Item::AfterPoolInit()
{
    ReCycled = FilledNewly = IsFalling = false;
    LatestExplode = MasterItemExplode = 0;
    IncomingFireworksRocketCount = 0;
    canRaiseScoreOnExplode = true;
    ToBeExplodedBy = ExplodeReason::None;
    SetCurrentCell(nullptr);
    for (auto& part : FakeItems)
        part->AfterPoolInit();
}

void Item::OnItemCreated(Level& level)
{
    CurrentLevel = &level;
    // Needs the level set just above; without one CountOn does nothing.
    CountOn();
    level.StopRefillIfNeeded(GetItemType());
}

void Item::CountOn()
{
    // The exchange returns the old flag, so repeated calls raise the count once until CountOff
    // clears it.
    if (CurrentLevel && !std::exchange(countedOnBoard, true)) CurrentLevel->IncreaseItemCountOnGrid(GetItemType());
}

void Item::CountOff()
{
    if (CurrentLevel && std::exchange(countedOnBoard, false)) CurrentLevel->DecreaseItemCountOnGrid(GetItemType());
}

void Item::OnBeforeRemove()
{
    // The list is emptied before it is run, so a second call doesn't repeat a clean-up.
    for (auto& cleanUp : std::exchange(CleanUpResources, {}))
        Guarded("item's clean-up", cleanUp);
    if (fallAnimation) fallAnimation->Forget();
    if (ReCycled) return;
    CountOff();
    FallManager::StartRunning();
    ReCycled = true;
    // The parts give up their cells here, while the item's own link stays; AfterPoolInit clears it
    // at the latest.
    for (auto& part : FakeItems) {
        part->ReCycled = true;
        part->SetCurrentCell(nullptr);
    }
}

void Item::RemoveSelf()
{
    // Without this check a second call would hand the same object to the pool twice.
    if (ReCycled) return;
    OnBeforeRemove();
    ObjectPool::Recycle(this);
}

bool Item::CanExplodeDueToExplodeInNeigbour(MatchType color) const
{
    Matches hurting = Kind->Traits.HurtByMatches;
    return hurting == Matches::AnyColor || (hurting == Matches::OwnColor && color == GetWeakColor());
}

bool Item::TryExplode(bool forceSameFrame)
{
    // Two hits in frame 100 count as one: the second finds LatestExplode at 100 and is refused,
    // unless it is forced.
    bool accepted = LatestExplode != Clock::Frame() || forceSameFrame;
    if (accepted) LatestExplode = Clock::Frame();
    return accepted;
}

void Item::ExplodeByBlasterItem()
{
    Cell* cell = CurrentCell();
    if (!CurrentLevel || !cell || !cell->CurrentGrid) return;
    // What a blaster can't break loses only the bubble around it.
    if (!CanBeExplodedByBlaster()) {
        cell->RemoveBubble();
        return;
    }
    // Leaves the last layer for ExplodeCell. Clearing LatestExplode lets that hit through even if
    // the item was already hit in this frame.
    RemoveAllLayers();
    LatestExplode = 0;
    cell->CurrentGrid->ExplodeCell(cell);
}

void Item::RaiseScoreOfBooster(Item& hit)
{
    ExplodeReason reason = hit.ToBeExplodedBy;
    if (reason != ExplodeReason::Anvil && reason != ExplodeReason::BoxingGlove && reason != ExplodeReason::Hammer)
        return;
    ScoreManager::RaiseScore(hit.GetScore(), hit.GetObject().Position());
    // Cleared so that the same hit isn't paid again.
    hit.ToBeExplodedBy = ExplodeReason::None;
}

void Item::Disappear()
{
    // Sound and particles come first, as the particles need the position of an item that is still
    // on the board.
    PlayExplodeAudio();
    PlayOnExplodeStartedAnimation();
    RemoveSelf();
}

void Item::StartExplode()
{
    StopOtherAnimations();
    Disappear();
}

CollectAnimation* Item::GetCollectItem()
{
    // Counted off as the flight begins; the call in OnBeforeRemove then changes nothing.
    // CurrentLevel must be set, since it is dereferenced below.
    CountOff();
    auto& flight = ObjectPool::Spawn<CollectAnimation>(GenericCollectItem(), GetObject().Position());
    return &flight.Prepare(*CurrentLevel, GetItemType(), GetSorting(), nullptr, CurrentCell());
}

void Item::StartCollect()
{
    LogManager::Debug(LogTags::CollectAnimation, "StartCollect Item {0}", NameOf(GetItemType()));
    StopOtherAnimations();
    // A kind may override GetCollectItem to return null; it then disappears without a flight.
    if (CollectAnimation* flight = GetCollectItem()) flight->StartAnimation();
    Disappear();
}

void Item::StartCollectToItem(Cell* referenceCell, bool isSpecialItem)
{
    LogManager::Debug(LogTags::CollectAnimation, "Collect Item {0}", NameOf(GetItemType()));
    StopOtherAnimations();
    auto& collectors = CollectorItemsController::Instance();
    // An active blaster of the item's colour goes before a wall, and with neither the item takes
    // the usual flight. Whatever is found must implement ICollector, or the reference cast throws.
    Item* collector = collectors.GetBlasters().GetActiveItem(GetMatchType());
    if (!collector) collector = collectors.GetWalls().GetActiveItem(GetMatchType());
    if (collector)
        dynamic_cast<ICollector&>(*collector).StartCollecting(*this, referenceCell, isSpecialItem);
    else if (CollectAnimation* flight = GetCollectItem())
        flight->StartAnimation();
    Disappear();
}

void Item::PlayExplodeAudio()
{
    AudioManager::Play(AudioTag::ClassicExplode, PlayMode::Frame);
}

void Item::PlayOnExplodeStartedAnimation()
{
    ParticlePool::PlayParticle(ParticlePool::DefaultExplosion, GetObject().Position());
}

FallAnimation* Item::CurrentFallAnimation() const
{
    return fallAnimation.Get();
}

void Item::AppendFallAnimation(Cell& target)
{
    wobble.Kill(true);
    // Made at the first fall; further targets are appended to the same animation while it exists.
    if (!fallAnimation) fallAnimation = GetObject().Add<FallAnimation>(*this);
    fallAnimation->AppendFallTo(target, FallListener.Get());
}

void Item::StopOtherAnimations()
{
    wobble.Kill(true);
    if (fallAnimation) fallAnimation->Cancel();
}

ItemLook Item::GetLook() const
{
    const MatchType color = GetMatchType();
    // An item without a colour gives an empty list, not a list holding None.
    return {.Colors = color == MatchType::None ? std::vector<MatchType>() : std::vector{color}};
}

void Item::PlayWrongMove()
{
    wobble.Kill(true);
    AudioManager::Play(AudioTag::InvalidTap, PlayMode::Frame);
    if (!RelativeContainer) return;
    Object& shape = *RelativeContainer;
    // Two swings of 0.14 seconds each. The shape shrinks during the first 0.035 and grows back
    // from 0.245, so turning and scaling both end at 0.28.
    static constexpr struct {
        float degrees, seconds;
    } Turns[] = {{15, 0.035f}, {-15, 0.07f}, {0, 0.035f}, {15, 0.035f}, {-15, 0.07f}, {0, 0.035f}};
    Sequence sequence(shape);
    for (auto turn : Turns)
        sequence.Append(Tween::Rotate(shape, turn.degrees, turn.seconds));
    sequence.Insert(0, Tween::Scale(shape, 0.93f, 0.035f));
    sequence.Insert(0.245f, Tween::Scale(shape, 1, 0.035f));
    wobble = sequence;
}

CanCastShadowComponent* Item::GetShadowCaster() const
{
    return CanCastShadow() ? GetObject().Get<CanCastShadowComponent>() : nullptr;
}

void Item::DoShuffleAnimation(Cell& target, Cell& old)
{
    SetCurrentCell(&target);
    // SetCurrentCell has just applied the target row's sorting. The old row's is put back for the
    // start, and the animation receives the target's.
    ChangeSorting(DefinedSortingsExtensions::GetItemSorting(old.Y));
    GetObject().GetOrAdd<ShuffleAnimation>().ShuffleWith(*this, target,
                                                         DefinedSortingsExtensions::GetItemSorting(target.Y));
}

int Item::GetFireworksPriority() const
{
    if (!Kind->Traits.DrawsFireworks) return -1;
    // One rocket for each layer and one for a bubble: two layers in a bubble make 3, so with three
    // rockets on their way the answer is -1 and no fourth is drawn.
    int threshold = GetLayerCount() + (CurrentCell() && CurrentCell()->HasBubble);
    return IncomingFireworksRocketCount >= threshold ? -1 : 0;
}

int Item::SelectedByFireworks()
{
    ++IncomingFireworksRocketCount;
    // Asked after counting the new rocket: a single layer without a bubble answers -1 at once.
    return GetFireworksPriority();
}

void Item::HitByFireworks()
{
    // Stays at zero or above; a negative count would draw more rockets than the item has layers.
    IncomingFireworksRocketCount = std::max(0, IncomingFireworksRocketCount - 1);
}

}  // namespace game
