#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Vector.h"
#include "engine/drawing/Image.h"

namespace engine {

/// The engine without a window: a virtual clock with a fixed step, as fast as the machine can. The same seed and the
/// same calls give the same run.
class Headless {
public:
    static constexpr double Step = 1. / 60;

    struct Settings {
        /// Pixels.
        Vec2 screen{720, 1280};
        uint64_t seed = 1;
        /// Seconds since 1970 at the start.
        double utc = 1767225600;
        /// By how many seconds answers, messages, jobs and pictures may come late; see `Lateness`.
        double late = 0;
    };
    static void Start(const Settings& settings);
    /// One frame; jobs and requests that it starts are over when it returns, unless they are to come late.
    static void RunFrame();
    /// Runs a frame and gives what it shows. The first call opens the graphics; throws when there are none.
    static Image Capture();
    /// The player has changed the window's size, in pixels.
    static void Resize(Vec2 screen);
    /// Ends the game as a player does.
    static void Quit();
};

}  // namespace engine
