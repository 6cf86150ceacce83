#pragma once
#include "engine/drawing/frame/DrawList.h"

namespace engine {

/// What becomes of a picture that isn't read yet.
enum class Missing : char { Awaited, LeftOut };

/// Draws triangles with OpenGL ES 2.
struct Painter {
    static void Open();
    static void Close();

    /// All passes. Those for the screen go to `screenTarget` where there is one.
    static void Draw(const DrawList& list, Missing missing, RenderImage* screenTarget = nullptr);
    /// On all of a window that may be wider than the game's screen; the corners are at 1 and -1.
    static void DrawOnWindow(const DrawList& list, Missing missing);
    /// Draws something of no size in every way that the game draws, one at each call, to a picture and to the screen:
    /// drivers need their time for a program when it is first used so, and have it while the game starts.
    static void TryNextWay();
};

}  // namespace engine
