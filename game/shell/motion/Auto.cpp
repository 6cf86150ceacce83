/*
 * Moves, scales and turns objects over time, as routines that a caller can wait for. The public
 * methods choose a property and a way and leave the work to Drive, which goes from the present
 * value to a given one, or to DriveBack, which goes from a given value to the present one. Shake
 * and the phase functions stand apart; the latter compute a repeating value from the clock and
 * keep no state.
 */
#include "game/shell/motion/Auto.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace game {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

/// What of an object changes.
struct Property {
    Vec3 (*get)(const Object&);
    void (*set)(Object&, Vec3);
};
constexpr Property Place{[](const Object& o) { return o.LocalPosition(); },
                         [](Object& o, Vec3 v) { o.SetLocalPosition(v); }};
constexpr Property WorldPlace{[](const Object& o) { return o.Position(); },
                              [](Object& o, Vec3 v) { o.SetPosition(v); }};
constexpr Property Size{[](const Object& o) { return o.LocalScale(); }, [](Object& o, Vec3 v) { o.SetLocalScale(v); }};
// The angle travels in x, so that Drive can treat it like the other properties.
constexpr Property Turn{[](const Object& o) { return Vec3{o.LocalRotation(), 0}; },
                        [](Object& o, Vec3 v) { o.SetLocalRotation(v.x); }};

/// The way from the start to the target.
using Way = Vec3 (*)(Vec3 start, Vec3 control, Vec3 target, float part);

Vec3 Straight(Vec3 start, Vec3, Vec3 target, float part)
{
    return Lerp(start, target, part);
}
// A quadratic curve that is drawn towards the control point without reaching it: halfway it is a
// quarter start, half control and a quarter target.
Vec3 Curved(Vec3 start, Vec3 control, Vec3 target, float part)
{
    float rest = 1 - part;
    return start * (rest * rest) + control * (2 * rest * part) + target * (part * part);
}
Vec3 Turned(Vec3 start, Vec3, Vec3 target, float part)
{
    return {Auto::LerpAngle(start.x, target.x, part), 0};
}

// The start is read when the routine begins to run. With a duration of 0 or less the loop is
// skipped and the object jumps to the target.
Routine Drive(Ref<Object> object, Property property, Way way, Vec3 control, Vec3 target, float duration, Easer ease)
{
    if (!object) co_return;
    Vec3 start = property.get(*object);
    for (float elapsed = 0; elapsed < duration;) {
        // Cut at the duration so that the last step is exactly 1: for 0.5 seconds and frames of
        // 0.2 the parts are 0.4, 0.8 and 1.
        elapsed = std::min(duration, elapsed + Clock::Delta());
        property.set(*object, way(start, control, target, ease(elapsed / duration)));
        co_await NextFrame{};
        // The object may have been destroyed while the routine waited.
        if (!object) co_return;
    }
    // Ends on the exact target whatever the ease returns at 1. It also tidies angles: a turn from
    // 350 to 10 arrives at 370 and is set to 10.
    property.set(*object, target);
}

Routine DriveBack(Ref<Object> object, Property property, Way way, Vec3 control, Vec3 from, float duration, Easer ease)
{
    if (!object) co_return;
    Vec3 target = property.get(*object);
    // Set before the first wait, so no frame shows the object at its target; Drive then reads this
    // value as its start.
    property.set(*object, from);
    co_await Drive(object, property, way, control, target, duration, ease);
}

}  // namespace

Routine Auto::MoveTo(Ref<Object> object, Vec3 target, float duration, Easer ease)
{
    co_await Drive(object, Place, Straight, {}, target, duration, ease);
}
Routine Auto::MoveFrom(Ref<Object> object, Vec3 from, float duration, Easer ease)
{
    co_await DriveBack(object, Place, Straight, {}, from, duration, ease);
}
Routine Auto::MoveToGlobal(Ref<Object> object, Vec3 target, float duration, Easer ease)
{
    co_await Drive(object, WorldPlace, Straight, {}, target, duration, ease);
}
Routine Auto::ScaleTo(Ref<Object> object, Vec3 target, float duration, Easer ease)
{
    co_await Drive(object, Size, Straight, {}, target, duration, ease);
}
Routine Auto::ScaleFrom(Ref<Object> object, Vec3 from, float duration, Easer ease)
{
    co_await DriveBack(object, Size, Straight, {}, from, duration, ease);
}
Routine Auto::RotateTo(Ref<Object> object, float degrees, float duration, Easer ease)
{
    co_await Drive(object, Turn, Turned, {}, {degrees, 0}, duration, ease);
}
Routine Auto::RotateFrom(Ref<Object> object, float degrees, float duration, Easer ease)
{
    co_await DriveBack(object, Turn, Turned, {}, {degrees, 0}, duration, ease);
}
Routine Auto::CurveTo(Ref<Object> object, Vec3 control, Vec3 target, float duration, Easer ease)
{
    co_await Drive(object, Place, Curved, control, target, duration, ease);
}
Routine Auto::CurveFrom(Ref<Object> object, Vec3 control, Vec3 start, float duration, Easer ease)
{
    co_await DriveBack(object, Place, Curved, control, start, duration, ease);
}
Routine Auto::CurveToGlobal(Ref<Object> object, Vec3 control, Vec3 target, float duration, Easer ease)
{
    co_await Drive(object, WorldPlace, Curved, control, target, duration, ease);
}

Routine Auto::Shake(Ref<Object> object, Vec3 amount, float duration)
{
    if (!object) co_return;
    Vec3 start = object->LocalPosition();
    for (; duration > 0; duration -= Clock::Delta()) {
        float x = Random::Range(-amount.x, amount.x), y = Random::Range(-amount.y, amount.y);
        // Offsets are taken from the first place, so they don't add up; anything else that moves
        // the object meanwhile is overwritten.
        object->SetLocalPosition(start + Vec3{x, y, Random::Range(-amount.z, amount.z)});
        co_await NextFrame{};
        if (!object) co_return;
    }
    object->SetLocalPosition(start);
}

Routine Auto::Wait(float duration)
{
    if (duration > 0) co_await Seconds{duration};
}

Routine Auto::WaitUntil(std::function<bool()> condition)
{
    co_await Until{std::move(condition)};
}

float Auto::WavePhase(float duration, float offset)
{
    // Swings between 0 and 1: it is 0.5 at the start of a round, 1 after a quarter and 0 after
    // three quarters.
    return 0.5f + 0.5f * std::sin(2 * Pi * LoopPhase(duration, offset));
}

float Auto::LoopPhase(float duration, float offset)
{
    // The offset counts in rounds: at 7 seconds, with a duration of 2 and an offset of 0.25, 3.75
    // rounds give 0.75. Rounding down keeps negative offsets in the same range.
    double rounds = Clock::Time() / duration + offset;
    return float(rounds - std::floor(rounds));
}

float Auto::LerpAngle(float from, float to, float part)
{
    part = std::clamp(part, 0.f, 1.f);
    // Half of the shorter way round, in radians: from 350 to 10 the difference of -340 becomes 20,
    // so half is 10 degrees.
    float half = std::remainder(to - from, 360.f) * Pi / 360;
    // Blends two directions and takes the angle between, so the speed is not quite even: a quarter
    // of the way through a half turn gives about 37 degrees, not 45. Because the part is clamped,
    // an ease that overshoots doesn't turn past the target.
    return from + std::atan2(part * std::sin(half), 1 - part + part * std::cos(half)) * 360 / Pi;
}

}  // namespace game
