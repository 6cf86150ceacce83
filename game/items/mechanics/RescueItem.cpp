/*
 * Lets a toy leave the board once it rests on free floor. TryLeave is polled from Update and, when
 * its conditions hold, marks the toy as rescued, reports it to the goal and starts the leaving.
 * Rescue then plays the farewell, waits, and explodes the toy's cell. The isRescued flag keeps
 * this to one run and stops a late landing callback from changing the sorting.
 */
#include "game/items/mechanics/RescueItem.h"

#include "game/board/controllers/FireworksController.h"
#include "game/board/falls/FallManager.h"
#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/playscreen/animations/FallListener.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

constexpr int LandingOrder = 500;
constexpr float LandingSeconds = 0.24f;

}  // namespace

void RescueItem::AfterPoolInit()
{
    SpriteBasedItem::AfterPoolInit();
    // Left set, it would make TryLeave return at once for a toy reused from the pool.
    isRescued = false;
}

void RescueItem::OnItemCreated(Level& level)
{
    SpriteBasedItem::OnItemCreated(level);
    auto& fireworks = FireworksController::Instance();
    fireworks.RegisterToy(*this);
    // Its parts in other cells are registered too, so FakeItems must be filled by now.
    for (auto& part : FakeItems)
        fireworks.RegisterToy(*part);
}

void RescueItem::OnFallEnded()
{
    Sorting sorting = GetSorting();
    // Lifts the toy above its row while it lands: order 12 becomes 512 for 0.24 seconds.
    ChangeSorting({sorting.LayerId, sorting.Order + LandingOrder});
    Tween::After(
        LandingSeconds,
        [self = LifeRef<RescueItem>(this)] {
            // A toy rescued in the meantime keeps the sorting that Rescue gave it.
            if (self && !self->isRescued) self->OnCellChanged();
        },
        this);
}

bool RescueItem::IsFreeFloor(const Cell* cell)
{
    return cell && cell->IsFloor && !cell->HasCellItem();
}

bool RescueItem::CanBeRescued() const
{
    return IsFreeFloor(CurrentCell());
}

void RescueItem::TryLeave()
{
    if (isRescued || ReCycled || IsFalling || SlowCheckTime::ShouldPass() || !CanBeRescued()) return;
    // Set before Leave, as Update calls this again while the toy is still on the board.
    isRescued = true;
    CurrentLevel->PreCheckDecreaseGoal(GetItemType());
    Leave();
}

Routine RescueItem::Rescue()
{
    // Held through the farewell and released just before the cell explodes.
    Hold busy = FallManager::StatAnimation();
    ChangeSorting(DefinedSortingsExtensions::GetSorting(DefinedSorting::PlayDuckSorting));
    const ItemResources& resources = Kind->Resources;
    if (!resources.Particles.empty())
        ParticlePool::PlayParticle(*resources.Particles[0], GetObject().Position() + EffectOffset());
    if (!resources.AudioClips.empty()) resources.AudioClips[0].Play();
    if (auto* squash = dynamic_cast<ToySquashOnFall*>(FallListener.Get())) squash->BeGlad();
    co_await Seconds{SecondsToLeave()};
    busy.Release();
    // The cell is asked for after the wait; without one, nothing explodes.
    if (Cell* cell = CurrentCell()) cell->CurrentGrid->ExplodeCell(cell);
}

}  // namespace game
