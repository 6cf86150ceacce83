#pragma once
#include "engine/core/Signal.h"
#include "engine/core/Vector.h"
#include "engine/drawing/Camera.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// What the scene's camera sees, in world units. Every `CameraSizer` writes it.
struct CameraHelper {
    static inline Ref<Camera> CurrentCamera;
    /// Half the height.
    static inline PerStart<float> OrtographicSize = 5;
    static inline PerStart<float> Width = 5.625f, Height = 10;
    /// Width by height.
    static inline PerStart<float> Aspect = 0.5625f;
    /// The middles of the edges, and of the view.
    static inline PerStart<Vec3> Right, Left, Top, Bottom, Center;
    static float RightX() { return Right.x; }
    static float LeftX() { return Left.x; }
    static float TopY() { return Top.y; }
    static float BottomY() { return Bottom.y; }
    /// Far enough below the view for a dialog to wait there.
    static inline PerStart<float> DialogDownY = 0;
    /// Between the bottom and the top panel.
    static inline PerStart<float> HeightOfCenterPanel = 0;

    /// The screen has another size than before: all of the above is new.
    static inline PerStart<Signal<>> ViewChanged;

    static constexpr bool IsPortrait = true;
    /// Wide screens: tablets.
    static inline PerStart<bool> IsIpad = false;
    static inline PerStart<bool> IsIphone4 = false;
    static inline PerStart<bool> IsShorterThan16x9 = false, IsLongerThan16x9 = false;
    /// Taller than 1:2: screens with a notch.
    static inline PerStart<bool> HasNotch = false;
};

}  // namespace game
