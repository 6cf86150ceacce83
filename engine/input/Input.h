#pragma once
#include "engine/core/Vector.h"

namespace engine {

/// The first touch (or the mouse).
struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
    Phase phase = Phase::Began;
    /// Screen pixels from the top left.
    Vec2 position;
    /// Since the last frame.
    Vec2 delta;
};

class Input {
public:
    /// The touch of this frame, at most one phase a frame; null when nothing touches.
    static const Touch* GetTouch();
    /// While off nobody sees touches, and one that began then is never seen. The back key still works.
    static void SetTouchEnabled(bool on);
    static bool IsTouchEnabled();
    /// The back key went down in this frame.
    static bool BackPressed();
    // What an interlude sees, whether or not the game has its touches on.
    static const Touch* GetCoverTouch();
    static bool CoverBackPressed();

    // For the window and for scripts.
    static void Press(Vec2 pixels);
    static void MoveTo(Vec2 pixels);
    static void Release(Vec2 pixels);
    static void Cancel();
    static void PressBack();
    /// The input phase: decides what this frame sees.
    static void NextFrame();
    static void Reset();
};

}  // namespace engine
