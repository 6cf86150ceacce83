#pragma once
#include "engine/drawing/Image.h"

namespace engine {

/// The screen. Opened by whoever owns the window; without it everything runs the same and nothing is drawn.
class Graphics {
public:
    /// Draws from now on into the OpenGL ES 2 context that is current on this thread. It needs 8 bits of stencil for
    /// masks that are pictures. False, with one log line, when the context cannot do what is needed.
    static bool Open();
    static bool IsOpen();
    /// Frees everything on the graphics side while the context is still current. Pictures come back after `Open`.
    static void Close();

    /// What all cameras see now, for `FrameLoop::SetDraw`. The picture fills the context's frame, whose size is
    /// `Device::ScreenSize`. Showing it (swapping buffers) is left to the window, unless this returns false: then the
    /// last picture stays, since nothing has changed or no camera looks.
    static bool DrawFrame();
    /// The next frame is drawn whatever it shows: the window has lost its picture.
    static void ForgetFrame();
    /// The frame drawn last; empty when the screen isn't open. Call it before the buffers are swapped.
    static Image Capture();
};

}  // namespace engine
