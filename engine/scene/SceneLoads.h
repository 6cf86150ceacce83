#pragma once

namespace engine {

/// The frame loop's side of `SceneManager`.
struct SceneLoads {
    /// Carries out the loads asked for, between two frames.
    static void Run();
    static void Reset();
};

}  // namespace engine
