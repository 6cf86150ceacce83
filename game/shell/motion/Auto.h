#pragma once
#include <functional>

#include "engine/routines/Routine.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"
#include "game/shell/motion/AutoEase.h"

namespace game {

/// Movements as routines, for steps that are awaited one after the other; anything else uses `Tween`. Each ends exactly
/// on its target, a frame after the last step, or silently when its object is gone.
class Auto {
public:
    static Routine MoveTo(Ref<Object> object, Vec3 target, float duration, Easer ease = AutoEaseType::Linear);
    static Routine ScaleTo(Ref<Object> object, Vec3 target, float duration, Easer ease = AutoEaseType::Linear);
    /// By the shorter way.
    static Routine RotateTo(Ref<Object> object, float degrees, float duration, Easer ease = AutoEaseType::Linear);
    /// Along a quadratic curve, towards `control` first.
    static Routine CurveTo(Ref<Object> object, Vec3 control, Vec3 target, float duration,
                           Easer ease = AutoEaseType::Linear);
    // The same between world places.
    static Routine MoveToGlobal(Ref<Object> object, Vec3 target, float duration, Easer ease);
    static Routine CurveToGlobal(Ref<Object> object, Vec3 control, Vec3 target, float duration, Easer ease);

    // These begin somewhere else and lead back to where the object was.
    static Routine MoveFrom(Ref<Object> object, Vec3 from, float duration, Easer ease = AutoEaseType::Linear);
    static Routine ScaleFrom(Ref<Object> object, Vec3 from, float duration, Easer ease = AutoEaseType::Linear);
    static Routine RotateFrom(Ref<Object> object, float degrees, float duration, Easer ease = AutoEaseType::Linear);
    static Routine CurveFrom(Ref<Object> object, Vec3 control, Vec3 start, float duration,
                             Easer ease = AutoEaseType::Linear);

    /// Jitters around the object's place, up to `amount` along each axis.
    static Routine Shake(Ref<Object> object, Vec3 amount, float duration);
    static Routine Wait(float duration);
    static Routine WaitUntil(std::function<bool()> condition);

    // Values that swing or run with the game's time: one round takes `duration`, and `offset` is a part of a round.
    /// To and fro between both ends, from the middle.
    template <class T>
    static T Wave(float duration, T from, T to, float offset = 0)
    {
        return Lerp(from, to, WavePhase(duration, offset));
    }
    /// From one end to the other, again and again.
    template <class T>
    static T Loop(float duration, T from, T to, float offset = 0)
    {
        return Lerp(from, to, LoopPhase(duration, offset));
    }
    /// Between two directions in degrees, by the shorter way.
    static float LerpAngle(float from, float to, float part);

private:
    static float WavePhase(float duration, float offset);
    static float LoopPhase(float duration, float offset);
};

}  // namespace game
