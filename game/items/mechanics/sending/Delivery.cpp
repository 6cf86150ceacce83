/*
 * Holds one callback and runs it on landing, on being disabled or before the next load, unless the
 * attempt's activity number has changed since.
 */
#include "game/items/mechanics/sending/Delivery.h"

#include <utility>

#include "engine/scene/Object.h"

namespace game {

void Delivery::Carry(Attempt& to, std::function<void()> what)
{
    Deliver();
    attempt = to;
    activity = to.GetObject().Activity();
    deliver = std::move(what);
}

void Delivery::Deliver()
{
    // Emptied before the call, so that a further Deliver finds nothing left to run.
    auto landed = std::exchange(deliver, nullptr);
    if (landed && attempt && attempt->GetObject().Activity() == activity) landed();
}

}  // namespace game
