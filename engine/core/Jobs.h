#pragma once
#include <functional>

namespace engine {

/// Work beside the main thread. Jobs touch nothing of the game: they get values and give values back.
class Jobs {
public:
    /// `done` runs on the main thread between frames.
    static void Run(std::function<void()> work, std::function<void()> done = {});
    /// Runs it on the main thread between frames; from any thread.
    static void OnMainThread(std::function<void()> call);
    /// Runs the `done`s that are due, in the order in which the jobs were given. On the virtual clock it waits for all
    /// jobs first. The frame loop calls it.
    static void Deliver();
    static int Outstanding();
    /// Waits until no job is outstanding and its `done` has run.
    static void Finish();
    /// Waits for the work and forgets what it would have called: for the end of everything.
    static void Reset();
};

}  // namespace engine
