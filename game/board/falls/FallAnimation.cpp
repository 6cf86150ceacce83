/*
 * Moves an item's picture along a queue of cell positions while the item itself already belongs to
 * its new cell. A fall starts with the first position appended, passes through two waiting states
 * and then steps down every frame until no position is left. From start to landing it holds one of
 * the `FallManager`'s counts, so each way out has to release it.
 */
#include "game/board/falls/FallAnimation.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/board/falls/FallManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/board/look/ColumnEdge.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/QuietSounds.h"

namespace game {

void FallAnimation::AppendFallTo(Cell& target, FallListener* listener)
{
    // Only an idle animation is set up anew. A running one keeps its speed, its hold and its first
    // listener, and just gets a longer route.
    if (state == State::Idle) {
        routes.clear();
        maxReached = false;
        currentSpeed = StartSpeed;
        state = State::NotStarted;
        counted = FallManager::CountFall();
        FallManager::LetMove(*this);
        fallListener = listener;
    }
    routes.push_back(target.GetFrozenPosition());
    if (state == State::NotStarted) currentTarget = routes.front();
    item->OnFallUpdated();
}

void FallAnimation::Move()
{
    switch (state) {
        case State::Idle:
            break;
        case State::NotStarted:
            // Each waiting state takes one call: the first only changes the state, the second
            // takes the first target and tells the listener, and the third moves the picture.
            state = State::StartFalling;
            break;
        case State::StartFalling:
            currentTarget = routes.front();
            routes.pop_front();
            state = State::Falling;
            if (fallListener) fallListener->StartFall();
            break;
        case State::Falling:
            Step(Clock::Delta());
            break;
    }
}

void FallAnimation::Step(float seconds)
{
    float speed = currentSpeed;
    if (speed < MaxCrashSpeed && !maxReached) {
        currentSpeed = speed + Acceleration * seconds;
        if (currentSpeed > MaxCrashSpeed) {
            currentSpeed = MaxCrashSpeed;
            maxReached = true;
        }
    }
    Vec3 place = GetObject().Position();
    // The way uses the speed from before this step. At 6 units a second and a step of 0.1 seconds
    // the picture drops 0.6 + 0.4 = 1 unit, and the next step starts at speed 10.
    float height = place.y - (speed * seconds + Acceleration * seconds * seconds);
    // A long frame may pass several cells; only passing the last one is a landing.
    while (height < currentTarget.y) {
        if (routes.empty()) {
            QuietSounds::Landing(currentSpeed);
            Land();
            return;
        }
        currentTarget = routes.front();
        routes.pop_front();
    }
    GetObject().SetPosition({place.x, height, place.z});
}

void FallAnimation::Land()
{
    // Idle comes before the callbacks, so that one of them can start a new fall with a hold of its
    // own.
    state = State::Idle;
    landedAt = Clock::Time();
    counted.Release();
    routes.clear();
    GetObject().SetPosition({currentTarget.x, currentTarget.y, GetObject().Position().z});
    // Has to come before the next line, which clears the flag that it depends on.
    if (item->FilledNewly) ColumnEdge::HideAbove(*item, false);
    item->IsFalling = item->FilledNewly = false;
    if (fallListener) fallListener->EndFall(currentSpeed);
    item->OnFallEnded();
    Cell* cell = item->CurrentCell();
    // The item may have no cell by now; then there is nothing to hit and no neighbour to tell.
    if (!cell) return;
    Impact::Land(*cell, currentSpeed);
    Cell* belowCell = cell->JustBelowCell.Get();
    Item* below = belowCell ? belowCell->CurrentItem() : nullptr;
    if (below) below->ReactToUpperFall();
    if (!item->CanCastShadow()) return;
    if (CanCastShadowComponent* shadow = item->GetShadowCaster())
        below && below->CanShadowDrop() ? shadow->CastShadow() : shadow->HideShadow();
}

void FallAnimation::Cancel()
{
    if (state == State::Idle) return;
    Land();
}

// Unlike a landing, this leaves the picture where it is and tells neither the listener nor the
// item.
void FallAnimation::Forget()
{
    state = State::Idle;
    counted.Release();
    routes.clear();
    if (item->FilledNewly) ColumnEdge::HideAbove(*item, false);
}

}  // namespace game
