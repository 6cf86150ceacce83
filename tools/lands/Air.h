#pragma once
#include <array>
#include <vector>

#include "tools/lands/Land.h"

namespace lands {

/// The haze before what is far, and more colour on what is near.
class Air {
public:
    explicit Air(const Scene& scene);

    /// `foot`: the height in the picture where it stands. `alpha` is that of the premultiplied colour.
    void Change(float* colour, float foot, float alpha = 255) const;

private:
    std::array<float, 3> haze;
    float landmark, depth;
};

/// The rays of the sun or the moon, so even that few places tell them all.
class Rays {
public:
    explicit Rays(const Scene& scene);
    /// Share of the way to white.
    float At(int x, int y) const;

private:
    static constexpr int Apart = 8, W = Width / Apart + 2, H = Height / Apart + 2;

    std::vector<float> brightness;
};

}  // namespace lands
