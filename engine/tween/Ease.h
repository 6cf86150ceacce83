#pragma once

namespace engine {

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};

/// Where no ease is named.
constexpr Ease DefaultEase = Ease::OutQuad;
constexpr float DefaultOvershoot = 1.70158f;

/// The eased fraction for a fraction of the time (0 to 1). The overshoot only matters for the back curves.
float Evaluate(Ease ease, float fraction, float overshoot = DefaultOvershoot);

}  // namespace engine
