#pragma once
#include "tools/art/Cushion.h"
#include "tools/lands/Land.h"
#include "tools/lands/Photos.h"

namespace lands {

/// What ground, water or a road covers.
art::Cover CoverOf(const std::vector<Point>& area);

/// Clouds and lanterns, but not far hills.
bool IsInAir(const Layer& layer);

/// What the eye sees at each pixel: how far away it is, and whether it is ground.
struct Plan {
    static constexpr float Nowhere = 0;

    std::vector<float> foot;             ///< The height in the picture where it stands.
    std::vector<uint8_t> ground, grass;  ///< 0 to 255.

    Plan();
    /// A layer of the land comes before what is there.
    void Lay(const art::Cover& cover, const Layer& layer);
};

/// Where a shadow falls on the ground, and how dark it is. It is soft: half the picture's size is enough.
class LongShadows {
public:
    explicit LongShadows(const Point& sun) : sun(sun), darkness(size_t(W) * H) {}

    /// The thing's outline, laid on the ground.
    void Lay(const art::Cover& cover, const Point& foot);
    void Soften() { Blur(darkness, W, H, 1, 2); }
    uint8_t At(int x, int y) const { return darkness[size_t(y / 2) * W + x / 2]; }

private:
    static constexpr int W = Width / 2, H = Height / 2;

    Point sun;
    std::vector<uint8_t> darkness;
};

/// Grass has tufts in its own colour, some lighter and some darker.
void GrowTufts(const Plan& plan, Photo& photo);

}  // namespace lands
