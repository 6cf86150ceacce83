#pragma once
#include <functional>
#include <string>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

/// Renders at 80 % of the screen's width on screens wider than 800 pixels. A device that once didn't do so within two
/// seconds is never asked again.
class ScreenResolutionScaler {
public:
    /// Gets what has happened, and the seconds waited in vain.
    using Done = std::function<void(const std::string& result, float timeout)>;

    /// Once, at the very start. `done` is called once.
    static void SetResolution(Done done);
    static bool IsAlreadyTimeout();

private:
    static Routine WaitForNewResolution(int width, Done done);
};

}  // namespace game
