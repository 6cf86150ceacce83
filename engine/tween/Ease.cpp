#include "engine/tween/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

float Bounce(float t)
{
    if (t < 1 / 2.75f) return 7.5625f * t * t;
    if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, 7.5625f * t * t + 0.75f;
    if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, 7.5625f * t * t + 0.9375f;
    return t -= 2.625f / 2.75f, 7.5625f * t * t + 0.984375f;
}

/// The accelerating half of each family; the other two forms are mirrored from it.
float In(int family, float t, float overshoot)
{
    switch (family) {
        case 0:
            return 1 - std::cos(t * Pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t * t * t * t * t;
        case 5:
            return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
        case 6:
            return 1 - std::sqrt(1 - t * t);
        case 7:
            return t * t * ((overshoot + 1) * t - overshoot);
        case 8:
            return t <= 0 || t >= 1 ? t : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
        default:
            return 1 - Bounce(1 - t);
    }
}

}  // namespace

float Evaluate(Ease ease, float t, float overshoot)
{
    if (ease == Ease::Linear) return t;
    int index = int(ease) - 1, family = index / 3;
    switch (index % 3) {
        case 0:
            return In(family, t, overshoot);
        case 1:
            return 1 - In(family, 1 - t, overshoot);
        default:
            if (family == 7) overshoot *= 1.525f;
            return t < 0.5f ? In(family, 2 * t, overshoot) / 2 : 1 - In(family, 2 - 2 * t, overshoot) / 2;
    }
}

}  // namespace engine
