/*
 * Runs a routine on the scene's or the program's `TaskManager` and reports its end to handlers.
 * Copies of a `Task` share one `State`, so stopping or pausing one affects them all. A
 * default-made `Task` has no state, and its methods then do nothing or return false or null.
 */
#include "game/core/tasks/Task.h"

#include <optional>
#include <vector>

#include "engine/core/Guarded.h"
#include "game/core/tasks/TaskManager.h"

namespace game {

struct Task::State {
    std::optional<Routine> routine;
    LifeTime lifeTime;
    Run run;
    std::vector<FinishedHandler> handlers;
    bool stopped = false;

    void Finish(bool manual)
    {
        // The list is emptied before the calls, so each handler runs at most once and may add
        // others without disturbing the loop.
        for (auto& handler : std::exchange(handlers, {}))
            Guarded("task's end", [&] { handler(manual); });
    }
};

Task::Task(Routine routine, bool autoStart, LifeTime lifeTime) : state(std::make_shared<State>())
{
    state->routine.emplace(std::move(routine));
    state->lifeTime = lifeTime;
    if (autoStart) Start();
}

void Task::Start()
{
    if (!state || !state->routine || state->stopped) return;
    Routine routine = std::move(*state->routine);
    // Emptied before the run begins, because the first step runs inside `Start`: a second call
    // finds no routine and returns.
    state->routine.reset();
    // Not `StartRoutine`: a host that is made while a scene is being built only becomes active with the scene.
    state->run = RoutineRunner::Instance().Start(std::move(routine), &TaskManager::Host(state->lifeTime));
    if (state->run.IsRunning())
        state->run.OnFinished([state = state](bool manual) { state->Finish(manual); });
    else
        state->Finish(false);
}

void Task::Stop()
{
    if (!state || state->stopped) return;
    state->stopped = true;
    // A paused run would not get to the point where the stop is due, so it is released first.
    state->run.SetPaused(false);
    state->run.StopWhenDue();
}

void Task::Pause()
{
    if (state) state->run.SetPaused(true);
}

void Task::Unpause()
{
    if (state) state->run.SetPaused(false);
}

bool Task::Running() const
{
    return state && !state->stopped && state->run.IsRunning();
}

bool Task::Paused() const
{
    return state && state->run.IsPaused();
}

void Task::OnFinished(FinishedHandler handler)
{
    if (state) state->handlers.push_back(std::move(handler));
}

CompletionRef Task::Ended() const
{
    return state ? state->run.Ended() : nullptr;
}

}  // namespace game
