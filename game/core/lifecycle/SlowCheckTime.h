#pragma once
#include "engine/core/Clock.h"
#include "game/core/PerStart.h"

namespace game {

/// Lets per-frame work that is never urgent leave out every twentieth frame.
class SlowCheckTime {
public:
    static bool ShouldPass() { return (engine::Clock::Frame() - first) % 20 == 0; }
    /// Counts from this frame on. Each attempt at a level does so: the same game must not depend on how long the
    /// program has been running.
    static void StartAnew() { first = engine::Clock::Frame(); }

private:
    static inline PerStart<int> first = 0;
};

}  // namespace game
