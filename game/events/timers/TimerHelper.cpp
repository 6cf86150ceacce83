/*
 * Drives all registered countdowns from one routine, so that they change together. The first
 * registration starts it, it ends once the list is empty, and a later registration starts it
 * again. The reference beside each pointer tells whether the component still exists.
 */
#include "game/events/timers/TimerHelper.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/scene/Object.h"

namespace game {

TimerHelper& TimerHelper::Instance()
{
    TimerHelper* helper = InstanceOrNull();
    return helper ? *helper : Object::Create("TimerHelper").Add<TimerHelper>();
}

bool TimerHelper::IsRegistered(const ITimer& timer) const
{
    return std::ranges::any_of(timers, [&](const auto& known) { return known.timer == &timer && known.exists; });
}

void TimerHelper::RegisterTimer(ITimer& timer)
{
    if (IsRegistered(timer)) return;
    // ITimer doesn't derive from Managed, so the cast goes across to the component's other base.
    timers.push_back({&timer, dynamic_cast<Managed*>(&timer)});
    if (!ticking.IsRunning()) ticking = StartRoutine(Tick());
}

void TimerHelper::DeregisterTimer(ITimer& timer)
{
    std::erase_if(timers, [&](const auto& known) { return known.timer == &timer; });
}

Routine TimerHelper::Tick()
{
    for (double next = Clock::Time() + 1; !timers.empty(); ++next) {
        co_await Seconds{next - Clock::Time()};  // late frames don't add up
        // A copy, because timers may register or deregister while they are told; IsRegistered
        // skips those that have gone meanwhile.
        std::vector<Registered> told = timers;
        for (auto known = told.rbegin(); known != told.rend(); ++known)
            if (IsRegistered(*known->timer)) Guarded("countdown", [&] { known->timer->DecreaseTimeLeft(); });
        std::erase_if(timers, [](const auto& known) { return !known.exists; });
    }
}

}  // namespace game
