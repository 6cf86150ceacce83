#pragma once

namespace game {

/// The curves of `Auto`.
enum class AutoEaseType : int {
    Linear = 0,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubeIn,
    CubeOut,
    CubeInOut,
    BackIn,
    BackOut,
    BackInOut,
    ExpoIn,
    ExpoOut,
    ExpoInOut,
    SineIn,
    SineOut,
    SineInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut
};

using EaseFunction = float (*)(float);

struct AutoEase {
    /// Linear for a number without a curve. Curves do not clamp what they are given.
    static EaseFunction FromType(AutoEaseType type);
};

/// A curve, by its type or as a function.
class Easer {
public:
    constexpr Easer(EaseFunction function) : function(function) {}
    Easer(AutoEaseType type) : function(AutoEase::FromType(type)) {}
    float operator()(float progress) const { return function(progress); }

private:
    EaseFunction function;
};

}  // namespace game
