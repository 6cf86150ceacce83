/*
 * Keeps, for the pixels of a land, what the layers make of them: where the thing seen there
 * stands, how open the ground is and how much grass shows. CoverOf turns an outline into a cover,
 * Plan::Lay puts covers on top of each other, LongShadows::Lay throws shadows from them, and
 * GrowTufts uses the finished grass to draw blades into the photo. Layers must be laid from back
 * to front, because a later one replaces what it covers.
 */
#include "tools/lands/Plan.h"

#include <cairo.h>

#include <algorithm>
#include <memory>

namespace lands {

namespace {

/// A number for each pixel, drawn with cairo: how much of it is covered, 0 to 255.
class Mask {
public:
    Mask()
        : surface(cairo_image_surface_create(CAIRO_FORMAT_A8, Width, Height), &cairo_surface_destroy),
          canvas(cairo_create(surface.get()), &cairo_destroy)
    {
    }
    cairo_t* Canvas() { return canvas.get(); }
    const uint8_t* Row(int y)
    {
        // Cairo may hold drawing back, so it is flushed before its memory is read. Rows lie a
        // stride apart, which can be more than Width.
        cairo_surface_flush(surface.get());
        return cairo_image_surface_get_data(surface.get()) +
               ptrdiff_t(y) * cairo_image_surface_get_stride(surface.get());
    }

private:
    // The surface must be declared before the canvas, which is made from it and has to be
    // destroyed first.
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas;
};

/// Tufts of three blades: light ones on one mask, dark ones on the other.
void DrawTufts(Mask& light, Mask& dark)
{
    uint32_t chance = 1;
    // Unsigned overflow wraps, and the upper 24 bits give a number from 0 to just under 1. With a
    // fixed start the tufts are the same in every run; one more call in between would change all
    // that follow.
    const auto next = [&chance] { return double((chance = chance * 1664525 + 1013904223) >> 8) / (1 << 24); };
    for (Mask* mask : {&light, &dark})
        cairo_set_line_cap(mask->Canvas(), CAIRO_LINE_CAP_ROUND);
    for (double y = 860; y < Height;) {
        const double size = SizeAt(y);
        for (double x = -40 * next(); x < Width; x += size * (40 + 90 * next())) {
            cairo_t* canvas = (next() < 0.5 ? light : dark).Canvas();
            const double foot = y + 10 * size * next(), tall = size * (6 + 4 * next());
            cairo_set_line_width(canvas, 1.8 * size);
            for (const double side : {-0.7, 0.0, 0.7}) {
                cairo_move_to(canvas, x + side * 0.3 * tall, foot);
                // At a `tall` of 10 the middle blade rises 12 pixels and the outer ones 9,
                // spreading from 2.1 to 7 pixels off the middle.
                cairo_line_to(canvas, x + side * tall, foot - tall * (side == 0 ? 1.2 : 0.9));
            }
            cairo_stroke(canvas);
        }
        y += 17 * size;
    }
}

}  // namespace

// Fills the outline, which cairo closes by itself; `area` must not be empty. The cover is as wide
// as the picture but has just the rows needed: 700 to 899 for heights from 700.4 to 899.6. It has
// no rows if the area lies wholly above or below the picture.
art::Cover CoverOf(const std::vector<Point>& area)
{
    Mask mask;
    for (const Point& point : area)
        cairo_line_to(mask.Canvas(), point.x, point.y);
    cairo_fill(mask.Canvas());
    const auto [highest, lowest] = std::ranges::minmax(area, {}, &Point::y);
    const int top = std::clamp(int(highest.y), 0, Height), end = std::clamp(int(lowest.y) + 1, top, Height);
    art::Cover cover{0, top, Width, end - top, std::vector<uint8_t>(size_t(Width) * (end - top))};
    for (int y = 0; y < cover.h; ++y)
        std::copy_n(mask.Row(top + y), Width, &cover.alpha[size_t(y) * Width]);
    return cover;
}

// Sky layers that reach lower count as standing on the land, so they get a foot and haze.
bool IsInAir(const Layer& layer)
{
    constexpr double LowestSky = 650;
    return layer.kind == Layer::Kind::Sky && layer.foot.y < LowestSky;
}

// `foot` must be the first of the three in the class, since the others take their size from it.
Plan::Plan() : foot(size_t(Width) * Height, Nowhere), ground(foot.size()), grass(foot.size()) {}

void Plan::Lay(const art::Cover& cover, const Layer& layer)
{
    const bool isGround = !layer.area.empty(), isWater = layer.kind == Layer::Kind::Water;
    // Anything without an area closes the ground beneath it, and water leaves it partly open.
    const int open = isGround ? (isWater ? 110 : 255) : 0, green = layer.kind == Layer::Kind::Grass ? 255 : 0;
    const float standing = IsInAir(layer) ? Nowhere : float(layer.foot.y);
    for (int y = std::max(0, -cover.y); y < std::min(cover.h, Height - cover.y); ++y)
        for (int x = std::max(0, -cover.x); x < std::min(cover.w, Width - cover.x); ++x) {
            const int alpha = cover.alpha[size_t(y) * cover.w + x];
            if (alpha == 0) continue;
            const size_t pixel = size_t(cover.y + y) * Width + cover.x + x;
            if (alpha == 255) {
                ground[pixel] = uint8_t(open), grass[pixel] = uint8_t(green);
            } else {
                // Soft edges mix old and new: a thing with alpha 102 over open ground takes 255
                // down to 153.
                ground[pixel] = uint8_t(ground[pixel] + (open - ground[pixel]) * alpha / 255);
                grass[pixel] = uint8_t(grass[pixel] + (green - grass[pixel]) * alpha / 255);
            }
            // Places can't be mixed, so whatever covers more than half gives its own. Ground lies
            // flat and has its foot in each row; a thing has one for all its pixels.
            if (alpha > 127) foot[pixel] = isGround ? float(cover.y + y) : standing;
        }
}

// Lays the cover down flat before its foot, leaning away from the sun. The map has half the
// picture's resolution, hence the twos. With the foot 260 pixels right of the sun, lean is 0.5,
// and what is 100 pixels high darkens a place about 34 lower and 50 to the right.
void LongShadows::Lay(const art::Cover& cover, const Point& foot)
{
    constexpr double Length = 0.34, Lean = 520, MostLean = 0.75;
    const double lean = std::clamp((foot.x - sun.x) / Lean, -MostLean, MostLean);
    const int end = std::min(H, int(foot.y + (foot.y - cover.y) * Length) / 2 + 1);
    for (int y = std::max(0, int(foot.y) / 2); y < end; ++y) {
        const double high = std::max(0.0, 2 * y - foot.y) / Length;  // of what throws the shadow here
        const int row = int(foot.y - high) - cover.y, left = cover.x + int(lean * high);
        if (row < 0 || row >= cover.h) continue;
        const uint8_t* alpha = &cover.alpha[size_t(row) * cover.w];
        for (int x = std::max(0, left / 2); x < std::min(W, (left + cover.w) / 2); ++x) {
            uint8_t& dark = darkness[size_t(y) * W + x];
            // The darker one wins, so shadows that overlap don't add up. If `left` is odd, 2 * x -
            // left can be -1, which is raised to 0.
            dark = std::max(dark, alpha[std::max(0, 2 * x - left)]);
        }
    }
}

void GrowTufts(const Plan& plan, Photo& photo)
{
    constexpr int Share = 12;  // percent
    Mask light, dark;
    DrawTufts(light, dark);
    for (int y = 0; y < Height; ++y) {
        const uint8_t *lighter = light.Row(y), *darker = dark.Row(y), *grass = &plan.grass[size_t(y) * Width];
        for (int x = 0; x < Width; ++x) {
            // Tufts are drawn across the whole width, and this product removes them where no grass
            // shows.
            const int change = (lighter[x] - darker[x]) * grass[x];
            if (change == 0) continue;
            uint8_t* pixel = photo.At(x, y);
            // At full strength change / 255 is 255, so a pixel of 100 becomes 112 under a light
            // blade and 88 under a dark one. Bright pixels need the clamp: 240 would become 268.
            for (int i = 0; i < 3; ++i)
                pixel[i] = uint8_t(std::clamp(pixel[i] + pixel[i] * Share * (change / 255) / 25500, 0, 255));
        }
    }
}

}  // namespace lands
