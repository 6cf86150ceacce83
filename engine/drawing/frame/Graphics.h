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
    /// last picture stays, since nothing has changed or no camera looks. With `sparesDecoration` it also stays for one
    /// frame when nothing but decoration (`Renderer::decorates`) has changed.
    static bool DrawFrame(bool sparesDecoration = false);
    /// The same without a picture, and without a window: it only asks for what there would be to see.
    static void PrepareFrame();
    /// For a player who watches: a frame never waits for a picture that isn't read yet. It is left out until it is
    /// there, and whoever would rather wait asks `ShowsAll` or `Sprites::AreReady`. Otherwise each frame is complete.
    static void SetLive(bool live);
    static bool IsLive();
    /// Whether the player can touch something. Until then pictures may take more of each frame.
    static void SetPlayed(bool isPlayed);
    /// Whether the last frame had all its pictures.
    static bool ShowsAll();
    /// The next frame is drawn whatever it shows: the window has lost its picture.
    static void ForgetFrame();
    /// The frame drawn last; empty when the screen isn't open. Call it before the buffers are swapped.
    static Image Capture();
};

}  // namespace engine
