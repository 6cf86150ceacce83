/*
 * Tints colours by how far off they stand and computes rays around the sun. Both constructors take
 * what they need from the scene once; after that Change alters a colour in place and At only reads
 * a coarse grid, so both suit a call for each pixel.
 */
#include "tools/lands/Air.h"

#include <algorithm>
#include <cmath>

namespace lands {

// A depth of at least 1 keeps the division in Change valid when the horizon isn't above the
// landmark.
Air::Air(const Scene& scene)
    : haze{float(scene.haze.r * 255), float(scene.haze.g * 255), float(scene.haze.b * 255)},
      landmark(float(scene.landmark)),
      depth(std::max(1.f, landmark - float(scene.horizon)))
{
}

void Air::Change(float* colour, float foot, float alpha) const
{
    constexpr float MostHaze = 0.28f, Colourful = 0.1f, Contrast = 0.04f, Near = 300;
    // With the landmark at 900 and the horizon at 600, a foot at 750 gives 0.28 * 0.5 = 0.14 of
    // the way to the haze.
    const float far = MostHaze * std::clamp((landmark - foot) / depth, 0.f, 1.f);
    const float near = std::clamp((foot - landmark) / Near, 0.f, 1.f);
    const float grey = 0.3f * colour[0] + 0.59f * colour[1] + 0.11f * colour[2];
    for (int i = 0; i < 3; ++i) {
        colour[i] += (haze[i] * alpha / 255 - colour[i]) * far;
        colour[i] += near * (Colourful * (colour[i] - grey) + Contrast * (colour[i] - alpha / 2));
    }
}

Rays::Rays(const Scene& scene) : brightness(size_t(W) * H)
{
    constexpr double Length = 1000, Inner = 160;
    for (int y = 0; y < H; ++y)
        for (int x = 0; x < W; ++x) {
            const double dx = x * Apart - scene.sun.x, dy = y * Apart - scene.sun.y, away = std::hypot(dx, dy);
            const double turn = std::atan2(dy, dx);
            // Whole multiples of the angle let the waves join where atan2 jumps from pi to -pi.
            const double wave =
                0.5 * std::sin(9 * turn + 0.6) + 0.3 * std::sin(14 * turn + 2.1) + 0.2 * std::sin(23 * turn);
            const double ray = std::pow(std::clamp(0.5 + 0.75 * wave, 0.0, 1.0), 1.6);
            const double fade = std::min(1.0, away / Inner) * std::max(0.0, 1 - away / Length);
            brightness[size_t(y) * W + x] = float(scene.rays * ray * fade);
        }
}

float Rays::At(int x, int y) const
{
    // The spare columns and rows of the grid keep here[1] and here[W + 1] inside at the last
    // pixel.
    const float* here = &brightness[size_t(y / Apart) * W + x / Apart];
    const float right = float(x % Apart) / Apart, down = float(y % Apart) / Apart;
    const float upper = here[0] + (here[1] - here[0]) * right, lower = here[W] + (here[W + 1] - here[W]) * right;
    return upper + (lower - upper) * down;
}

}  // namespace lands
