#pragma once
#include <functional>
#include <vector>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

/// Calls that come later, as answers from outside do. Those that are still to come end with it.
class DelayedCalls {
public:
    DelayedCalls() = default;
    DelayedCalls(const DelayedCalls&) = delete;
    DelayedCalls& operator=(const DelayedCalls&) = delete;
    ~DelayedCalls()
    {
        for (Run& run : runs)
            run.Stop();
    }

    /// In the order in which they were asked for, where the time is the same.
    void After(double seconds, std::function<void()> call)
    {
        std::erase_if(runs, [](const Run& run) { return !run.IsRunning(); });
        runs.push_back(RoutineRunner::Instance().Start(Wait(seconds, std::move(call)), nullptr));
    }

private:
    static Routine Wait(double seconds, std::function<void()> call)
    {
        co_await RealSeconds{seconds};
        call();
    }

    std::vector<Run> runs;
};

}  // namespace game
