#pragma once
#include <functional>
#include <memory>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

enum class LifeTime {
    /// Ends silently with the scene.
    Scene = 0,
    /// Goes on across scene changes.
    App = 1
};

/// A routine that belongs to nobody in particular: to the scene, or to the whole program. Copies speak of the same one,
/// and it goes on when nobody holds it.
class Task {
public:
    /// `manual`: it was stopped; false when the routine ran to its end.
    using FinishedHandler = std::function<void(bool manual)>;

    Task() = default;
    explicit Task(Routine routine, bool autoStart = true, LifeTime lifeTime = LifeTime::Scene);

    /// Once; the routine's first step runs inside the call.
    void Start();
    /// `Running` is false at once; the wait that is under way still passes before `Finished` is reported.
    void Stop();
    /// Holds the routine between two steps.
    void Pause();
    void Unpause();

    bool Running() const;
    bool Paused() const;
    /// Adds a handler. Handlers are not called when the scene took the task with it.
    void OnFinished(FinishedHandler handler);
    /// So that routines can wait for it.
    CompletionRef Ended() const;

private:
    struct State;
    std::shared_ptr<State> state;
};

}  // namespace game
