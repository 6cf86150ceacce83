#pragma once

namespace engine {

/// One frame, in this order: input; first-frame and per-frame hooks; routines; tweens; late hooks; drawing
/// and end-of-frame waits; deferred destruction; then, between frames: preferences, finished jobs and requests, loads.
class FrameLoop {
public:
    /// Builds the scene that was asked for already, so that the first frame shows something.
    static void Start();
    static void Run(double realSeconds);
    /// Draws the frame when set; the game runs the same without it.
    static void SetDraw(void (*draw)());
    /// Pause and resume of the whole application.
    static void SetPaused(bool paused);
    static bool IsPaused();
    /// The end of the program: quit hooks, then everything that exists.
    static void Quit();
    /// Everything as at the program's start: for tests.
    static void Reset();
};

}  // namespace engine
