/*
 * Turns an `AutoEaseType` into a plain function from progress to eased progress. Most families
 * spell out one half; templates derive the mirrored and the two-sided curve from it, and
 * `FromType` picks from the finished table.
 */
#include "game/shell/motion/AutoEase.h"

#include <cmath>
#include <iterator>
#include <numbers>

namespace game {

namespace {

constexpr float HalfTurn = std::numbers::pi_v<float>;

// Each family is told by one half; the others mirror it.
template <EaseFunction Half>
float Mirrored(float t)
{
    return 1 - Half(1 - t);
}
template <EaseFunction In>
float Both(float t)
{
    // Two half-size copies joined at 0.5: with `Quad`, 0.25 gives 0.25 / 2 = 0.125 and 0.75 gives
    // 0.75 / 2 + 0.5 = 0.875.
    return t <= 0.5f ? In(2 * t) / 2 : Mirrored<In>(2 * t - 1) / 2 + 0.5f;
}

float Linear(float t)
{
    return t;
}
float Quad(float t)
{
    return t * t;
}
float Cube(float t)
{
    return t * t * t;
}
float Back(float t)
{
    return t * t * (2.70158f * t - 1.70158f);
}
float Expo(float t)
{
    return std::exp2(10 * (t - 1));
}
float Sine(float t)
{
    return 1 - std::cos(t * HalfTurn / 2);
}
float ElasticOut(float t)
{
    return std::exp2(-10 * t) * std::sin((t - 0.075f) * 2 * HalfTurn / 0.3f) + 1;
}

// Indexed by the number of the type, so the order must be that of `AutoEaseType`.
constexpr EaseFunction Curves[] = {
    Linear,
    Quad,
    Mirrored<Quad>,
    Both<Quad>,
    Cube,
    Mirrored<Cube>,
    Both<Cube>,
    Back,
    Mirrored<Back>,
    Both<Back>,
    Expo,
    Mirrored<Expo>,
    Both<Expo>,
    Sine,
    Mirrored<Sine>,
    Both<Sine>,
    Mirrored<ElasticOut>,
    ElasticOut,
    Both<Mirrored<ElasticOut>>,
};

}  // namespace

EaseFunction AutoEase::FromType(AutoEaseType type)
{
    // A negative number becomes a huge one here, so one comparison catches both ends.
    auto index = unsigned(type);
    return index < std::size(Curves) ? Curves[index] : Linear;
}

}  // namespace game
