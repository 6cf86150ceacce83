#pragma once
#include "engine/core/Clock.h"

namespace game {

/// Lets per-frame work that is never urgent leave out every twentieth frame.
class SlowCheckTime {
public:
    static bool ShouldPass() { return engine::Clock::Frame() % 20 == 0; }
};

}  // namespace game
