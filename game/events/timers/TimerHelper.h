#pragma once
#include <vector>

#include "game/core/SceneSingleton.h"

namespace game {

/// Something that shows how much time is left; a component. Most use a `Countdown`.
class ITimer {
public:
    virtual void DecreaseTimeLeft() = 0;

protected:
    virtual ~ITimer() = default;
};

/// Calls all countdowns of the scene once a second, in the same frame, the newest first. Each scene makes its own when
/// the first one registers.
class TimerHelper : public SceneSingleton<TimerHelper> {
public:
    static TimerHelper& Instance();

    /// One that is registered already stays as it is.
    void RegisterTimer(ITimer& timer);
    /// May be called while they are told.
    void DeregisterTimer(ITimer& timer);

private:
    struct Registered {
        ITimer* timer;
        Ref<Managed> exists;
    };
    bool IsRegistered(const ITimer& timer) const;
    Routine Tick();

    std::vector<Registered> timers;
    Run ticking;
};

}  // namespace game
