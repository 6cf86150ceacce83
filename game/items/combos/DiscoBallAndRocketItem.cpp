/*
 * Turns the cubes that a disco ball's rays reach into specials and fires these one by one. Each
 * ray runs its own OnRayReached, which swaps a cube for a special and adds it to changedItems.
 * DoDiscoExpldoes then sorts that list and PlayDiscoExplodes empties it. The bomb version differs
 * only in what it creates, its score and its pauses.
 */
#include "game/items/combos/DiscoBallAndRocketItem.h"

#include <algorithm>

#include "game/board/building/ItemFactory.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/items/specials/HorizontalRocketItem.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"

namespace game {

namespace {

// Takes the list by value, so it does not depend on the combination still being there. A reference
// whose item has gone meanwhile is skipped.
Routine RecycleExplodedItems(std::vector<LifeRef<SpecialItem>> items, float delay)
{
    if (delay > 0) co_await Seconds{delay};
    for (auto& item : items)
        if (item) item->RecycleAutoExplodes();
}

/// From the top row down, each from the left.
bool FiresEarlier(const LifeRef<SpecialItem>& a, const LifeRef<SpecialItem>& b)
{
    auto place = [](const LifeRef<SpecialItem>& item) {
        const Cell* cell = item ? item->CurrentCell() : nullptr;
        // Y is negated so that higher rows come first: a cell at X 2, Y 5 gives (-5, 2) and
        // precedes X 0, Y 4 with (-4, 0). Items without a cell get (1, 0) and end up last.
        return cell ? std::pair(-cell->Y, cell->X) : std::pair(1, 0);
    };
    return place(a) < place(b);
}

}  // namespace

void DiscoBallAndRocketItem::SetComboGroup(const MatchGroup& group)
{
    ComboItem::SetComboGroup(group);
    if (auto* ball = dynamic_cast<DiscoBallItem*>(group.GetFirstDiscoBall()))
        EffectiveItemType = ball->EffectiveItemType;
    SetTintColor(EffectiveItemType);
}

SpecialItem* DiscoBallAndRocketItem::CreateSpecialItem(const Cell& cell)
{
    SpecialItem* rocket = ItemFactory::CreateRandomRocket(cell.GetFrozenPosition());
    // The cast to a reference throws if the rocket is of another class, so whatever the factory
    // returns here must derive from HorizontalRocketItem.
    if (rocket) dynamic_cast<HorizontalRocketItem&>(*rocket).AllowBlockFalls();
    return rocket;
}

SpecialItem* DiscoBallAndBombItem::CreateSpecialItem(const Cell& cell)
{
    return ItemFactory::CreateSpecialItem(ItemType::Bomb, MatchType::None, cell.GetFrozenPosition());
}

Routine DiscoBallAndRocketItem::OnRayReached(LifeRef<Item> cube, LifeRef<ParticlePlayer>)
{
    co_await Seconds{RayFlight};
    // Looked up only after the flight, since the cube may have vanished meanwhile; then nothing is
    // counted or created.
    Ref<Cell> cell = CellOf(cube);
    if (!cell) co_return;
    cube->CountOff();
    CurrentLevel->DecreaseGoal(cube->GetItemType(), false);
    if (CollectorItemsController::Instance().CanBeCollected(cube->GetMatchType()))
        cube->StartCollectToItem(cell.Get(), false);
    SpecialItem* special = CreateSpecialItem(*cell);
    if (!special) co_return;
    // Keeps the waiting special out of other combinations and from being recycled at once.
    // PlayDiscoExplodes reverts both flags if it is not fired.
    special->CanNotJoinToCombo = true;
    special->ShouldRecycleInstantly = false;
    cell->SetCurrentItem(special);
    changedItems.push_back(special);
    CanCastShadowComponent::CastShadowIfPossible(*cell);
    if (cube) cube->RemoveSelf();
    ParticlePool::PlayParticle(ParticlePool::RemainingMoveReplaceParticle, cell->GetFrozenPosition());
    LifeRef<ParticlePlayer> reached = ParticlePool::PlayParticle(ParticlePool::DiscoRayReachedParticle,
                                                                 cell->GetFrozenPosition() + ParticleStartOffset);
    LifeRef<SpecialItem> created = special;
    created->ChangeSorting({Layer::Mechanics, RadialBackdrop::LitOrder + cell->Y});
    // The special and the effect may both end during this wait, so each is checked again
    // afterwards.
    co_await Until{[this] { return RaysEnded(); }};
    if (created && !created->ReCycled) created->OnCellChanged();
    if (reached) reached->HardStop();
}

Routine DiscoBallAndRocketItem::DoDiscoExpldoes(std::vector<LifeRef<Item>>)
{
    AcceptFallsInGroup();
    co_await Seconds{0.7};
    std::sort(changedItems.begin(), changedItems.end(), FiresEarlier);
    co_await PlayDiscoExplodes();
}

Routine DiscoBallAndRocketItem::PlayDiscoExplodes()
{
    std::vector<LifeRef<SpecialItem>> fired;
    // The exchange empties the member first, so the loop walks a list of its own that nothing can
    // change while it is suspended.
    for (const LifeRef<SpecialItem>& special : std::exchange(changedItems, {})) {
        if (!special || special->ReCycled) continue;
        if (Cell* cell = special->CurrentCell(); cell && cell->HasCellItem()) {
            // Covered meanwhile: stays as an ordinary special.
            special->ShouldRecycleInstantly = true;
            special->CanNotJoinToCombo = false;
            continue;
        }
        fired.push_back(special);
        co_await special->StartAutoExplode({});
        if (SecondsBetween() > 0) co_await Seconds{SecondsBetween()};
    }
    // Started on the attempt rather than on this item, which may be removed before the delay is
    // over. Rockets wait one second, bombs none.
    CurrentLevel->Attempt->StartRoutine(RecycleExplodedItems(std::move(fired), SecondsToRecycle()));
}

void DiscoBallAndRocketItem::DoDie(Holds)
{
    // Merged scores must be added before the total is raised, because the item then removes
    // itself.
    blastScore += comboMergeScores;
    RaiseBlastScore(GetObject().Position());
    RemoveSelf();
}

}  // namespace game
