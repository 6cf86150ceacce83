#pragma once
#include <algorithm>
#include <cstdint>

#include "engine/core/Clock.h"
#include "game/Prelude.h"
#include "game/events/live/EventDAO.h"
#include "game/events/live/EventType.h"

namespace game {

/// Whole seconds since 1970 by the device's clock, which the ends of events are kept in.
inline std::int64_t DeviceTime()
{
    return std::int64_t(Clock::Utc());
}
/// 0 when it has passed.
inline std::int64_t SecondsUntil(std::int64_t time)
{
    return std::max<std::int64_t>(time - DeviceTime(), 0);
}

/// Runs the live events of one type, one after another, and keeps what the player has reached in them.
class AbstractEventManager {
public:
    virtual ~AbstractEventManager() = default;

    int EventId() const { return event.Id.value_or(0); }
    /// Seconds until it ends.
    std::int64_t Duration() const { return SecondsUntil(event.EndTime); }

    /// He has come far enough for it.
    virtual bool IsForPlayer() const { return true; }

    /// Takes over an event: another one than before, or the same with other times.
    virtual void ProcessData(const EventEntity& newEvent) = 0;
    /// The event is over for the player: nothing of it is kept.
    virtual void Reset() = 0;
    /// Another account comes.
    virtual void ResetAfterLogout() { Reset(); }
    /// False, and nothing happens, while the player has something to get from the event.
    virtual bool TryReset()
    {
        Reset();
        return true;
    }

protected:
    EventEntity event;
};

}  // namespace game
