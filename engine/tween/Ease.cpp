/*
 * Maps a fraction of time to an eased fraction. Evaluate picks a curve by the enum value and
 * either calls it directly or hands it to Out or InOut, which derive the other forms. That works
 * because each curve runs from 0 at 0 to 1 at 1. Nothing is kept between calls.
 */
#include "engine/tween/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

/// How high a dropped ball still is, upside down.
float Fall(float t)
{
    // The four arcs meet at height 1, as 2.75 squared is 7.5625. At t = 2 / 2.75 the second arc
    // gives 0.25 + 0.75 and the third 0.0625 + 0.9375, so changing one number alone makes a jump.
    if (t < 1 / 2.75f) return 7.5625f * t * t;
    if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, 7.5625f * t * t + 0.75f;
    if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, 7.5625f * t * t + 0.9375f;
    return t -= 2.625f / 2.75f, 7.5625f * t * t + 0.984375f;
}

// The accelerating form of each curve; the other two are mirrored from it.
float Sine(float t)
{
    return 1 - std::cos(t * Pi / 2);
}
float Quad(float t)
{
    return t * t;
}
float Cubic(float t)
{
    return t * t * t;
}
float Quart(float t)
{
    return t * t * t * t;
}
float Quint(float t)
{
    return t * t * t * t * t;
}
float Expo(float t)
{
    // The power is still about 0.001 at 0, so the start is set to exactly 0.
    return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
}
float Circ(float t)
{
    // Needs t within -1 to 1; beyond that the root is not a number.
    return 1 - std::sqrt(1 - t * t);
}
float Elastic(float t)
{
    return t <= 0 || t >= 1 ? t : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
}
float Bounce(float t)
{
    return 1 - Fall(1 - t);
}

float Out(const auto& curve, float t)
{
    return 1 - curve(1 - t);
}
float InOut(const auto& curve, float t)
{
    // Each half runs the whole curve at double speed and half height. Quad gives 0.125 at 0.25 and
    // 0.875 at 0.75, and both halves meet at 0.5.
    return t < 0.5f ? curve(2 * t) / 2 : 1 - curve(2 - 2 * t) / 2;
}

}  // namespace

float Evaluate(Ease ease, float t, float overshoot)
{
    // Captures by reference, so that a change of the overshoot below still reaches it.
    const auto back = [&overshoot](float t) { return t * t * ((overshoot + 1) * t - overshoot); };
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::InSine:
            return Sine(t);
        case Ease::OutSine:
            return Out(Sine, t);
        case Ease::InOutSine:
            return InOut(Sine, t);
        case Ease::InQuad:
            return Quad(t);
        case Ease::OutQuad:
            return Out(Quad, t);
        case Ease::InOutQuad:
            return InOut(Quad, t);
        case Ease::InCubic:
            return Cubic(t);
        case Ease::OutCubic:
            return Out(Cubic, t);
        case Ease::InOutCubic:
            return InOut(Cubic, t);
        case Ease::InQuart:
            return Quart(t);
        case Ease::OutQuart:
            return Out(Quart, t);
        case Ease::InOutQuart:
            return InOut(Quart, t);
        case Ease::InQuint:
            return Quint(t);
        case Ease::OutQuint:
            return Out(Quint, t);
        case Ease::InOutQuint:
            return InOut(Quint, t);
        case Ease::InExpo:
            return Expo(t);
        case Ease::OutExpo:
            return Out(Expo, t);
        case Ease::InOutExpo:
            return InOut(Expo, t);
        case Ease::InCirc:
            return Circ(t);
        case Ease::OutCirc:
            return Out(Circ, t);
        case Ease::InOutCirc:
            return InOut(Circ, t);
        case Ease::InBack:
            return back(t);
        case Ease::OutBack:
            return Out(back, t);
        case Ease::InOutBack:
            // InOut halves the dip below 0, so the overshoot grows to make up for it: 1.70158
            // becomes about 2.595, and the dip stays near 0.1.
            overshoot *= 1.525f;
            return InOut(back, t);
        case Ease::InElastic:
            return Elastic(t);
        case Ease::OutElastic:
            return Out(Elastic, t);
        case Ease::InOutElastic:
            return InOut(Elastic, t);
        case Ease::InBounce:
            return Bounce(t);
        case Ease::OutBounce:
            return Out(Bounce, t);
        case Ease::InOutBounce:
            return InOut(Bounce, t);
    }
    return t;
}

}  // namespace engine
