#include "tools/lands/Daylight.h"

#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <numbers>

#include "tools/art/Parts.h"

namespace lands {

namespace {

constexpr size_t Size = size_t(Width) * Height;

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
        cairo_surface_flush(surface.get());
        return cairo_image_surface_get_data(surface.get()) +
               ptrdiff_t(y) * cairo_image_surface_get_stride(surface.get());
    }

private:
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas;
};

art::Cover Fill(const std::vector<Point>& area)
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

/// Where a shadow falls on the ground, and how dark it is. It is soft: half the picture's size is enough.
class LongShadows {
public:
    explicit LongShadows(const Point& sun) : sun(sun), darkness(size_t(W) * H) {}

    /// The thing's outline, laid on the ground.
    void Lay(const art::Cover& cover, const Point& foot)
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
                dark = std::max(dark, alpha[std::max(0, 2 * x - left)]);
            }
        }
    }

    void Soften() { Blur(darkness, W, H, 1, 2); }
    uint8_t At(int x, int y) const { return darkness[size_t(y / 2) * W + x / 2]; }

private:
    static constexpr int W = Width / 2, H = Height / 2;

    Point sun;
    std::vector<uint8_t> darkness;
};

/// Clouds and lanterns, but not far hills.
bool IsInAir(const Layer& layer)
{
    constexpr double LowestSky = 650;
    return layer.kind == Layer::Kind::Sky && layer.foot.y < LowestSky;
}

/// What the eye sees at each pixel: how far away it is, and whether it is ground.
struct Plan {
    static constexpr float Nowhere = 0;

    std::vector<float> foot = std::vector<float>(Size, Nowhere);  ///< The height in the picture where it stands.
    std::vector<uint8_t> ground = std::vector<uint8_t>(Size), grass = ground;

    void Lay(const art::Cover& cover, const Layer& layer)
    {
        const bool isGround = !layer.area.empty(), isWater = layer.kind == Layer::Kind::Water;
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
                    ground[pixel] = uint8_t(ground[pixel] + (open - ground[pixel]) * alpha / 255);
                    grass[pixel] = uint8_t(grass[pixel] + (green - grass[pixel]) * alpha / 255);
                }
                if (alpha > 127) foot[pixel] = isGround ? float(cover.y + y) : standing;
            }
    }
};

/// The rays of the sun or the moon, so even that few places tell them all.
class Rays {
public:
    explicit Rays(const Scene& scene) : brightness(size_t(W) * H)
    {
        constexpr double Length = 1000, Inner = 160;
        for (int y = 0; y < H; ++y)
            for (int x = 0; x < W; ++x) {
                const double dx = x * Apart - scene.sun.x, dy = y * Apart - scene.sun.y, away = std::hypot(dx, dy);
                const double turn = std::atan2(dy, dx);
                const double wave =
                    0.5 * std::sin(9 * turn + 0.6) + 0.3 * std::sin(14 * turn + 2.1) + 0.2 * std::sin(23 * turn);
                const double ray = std::pow(std::clamp(0.5 + 0.75 * wave, 0.0, 1.0), 1.6);
                const double fade = std::min(1.0, away / Inner) * std::max(0.0, 1 - away / Length);
                brightness[size_t(y) * W + x] = float(scene.rays * ray * fade);
            }
    }

    float At(int x, int y) const
    {
        const float* here = &brightness[size_t(y / Apart) * W + x / Apart];
        const float right = float(x % Apart) / Apart, down = float(y % Apart) / Apart;
        const float upper = here[0] + (here[1] - here[0]) * right, lower = here[W] + (here[W + 1] - here[W]) * right;
        return upper + (lower - upper) * down;
    }

private:
    static constexpr int Apart = 8, W = Width / Apart + 2, H = Height / Apart + 2;

    std::vector<float> brightness;
};

/// Tufts of three blades: light ones on one mask, dark ones on the other.
void DrawTufts(Mask& light, Mask& dark)
{
    uint32_t chance = 1;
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
                cairo_line_to(canvas, x + side * tall, foot - tall * (side == 0 ? 1.2 : 0.9));
            }
            cairo_stroke(canvas);
        }
        y += 17 * size;
    }
}

uint8_t Byte(float value)
{
    return uint8_t(std::clamp(value, 0.f, 255.f) + 0.5f);
}

/// The haze before what is far, and more colour on what is near.
class Air {
public:
    explicit Air(const Scene& scene)
        : haze{float(scene.haze.r * 255), float(scene.haze.g * 255), float(scene.haze.b * 255)},
          landmark(float(scene.landmark)),
          depth(std::max(1.f, landmark - float(scene.horizon)))
    {
    }

    /// `foot`: the height in the picture where it stands. `alpha` is that of the premultiplied colour.
    void Change(float* colour, float foot, float alpha = 255) const
    {
        constexpr float MostHaze = 0.28f, Colourful = 0.1f, Contrast = 0.04f, Near = 300;
        const float far = MostHaze * std::clamp((landmark - foot) / depth, 0.f, 1.f);
        const float near = std::clamp((foot - landmark) / Near, 0.f, 1.f);
        const float grey = 0.3f * colour[0] + 0.59f * colour[1] + 0.11f * colour[2];
        for (int i = 0; i < 3; ++i) {
            colour[i] += (haze[i] * alpha / 255 - colour[i]) * far;
            colour[i] += near * (Colourful * (colour[i] - grey) + Contrast * (colour[i] - alpha / 2));
        }
    }

private:
    std::array<float, 3> haze;
    float landmark, depth;
};

/// Shadows on the ground, the air, and the rays of the sun.
void Finish(const Scene& scene, const Plan& plan, const LongShadows& shadows, art::Pixels& pixels)
{
    // What has a colour keeps it in the shade; snow turns blue.
    constexpr float Shadow = 0.5f, Darker = 0.66f, Coloured = 0.45f, OnSnow[] = {0.48f, 0.6f, 0.95f};
    const Rays rays(scene);
    const Air air(scene);
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x) {
            const size_t pixel = size_t(y) * Width + x;
            uint8_t* bytes = &pixels[pixel * 4];
            float colour[] = {float(bytes[0]), float(bytes[1]), float(bytes[2])};
            const float shade = Shadow * float(plan.ground[pixel]) * float(shadows.At(x, y)) / (255 * 255);
            if (shade > 0.002f) {
                const auto [least, most] = std::minmax({colour[0], colour[1], colour[2], 1.f});
                const float white = 1 - std::min(1.f, (most - least) / most / Coloured);
                for (int i = 0; i < 3; ++i) {
                    const float own = Darker * colour[i] / most;
                    colour[i] *= 1 - shade * (1 - own - (OnSnow[i] - own) * white);
                }
            }
            const float foot = plan.foot[pixel];
            if (foot != Plan::Nowhere) air.Change(colour, foot);
            const float ray = rays.At(x, y);
            for (float& channel : colour)
                channel += (255 - channel) * ray;
            for (int i = 0; i < 3; ++i)
                bytes[i] = Byte(colour[i]);
        }
}

Photo WithTufts(const Photo& view, const Plan& plan)
{
    constexpr int Share = 12;  // percent
    Photo photo = view;
    Mask light, dark;
    DrawTufts(light, dark);
    for (int y = 0; y < Height; ++y) {
        const uint8_t *lighter = light.Row(y), *darker = dark.Row(y), *grass = &plan.grass[size_t(y) * Width];
        for (int x = 0; x < Width; ++x) {
            const int change = (lighter[x] - darker[x]) * grass[x];
            if (change == 0) continue;
            uint8_t* pixel = photo.At(x, y);
            for (int i = 0; i < 3; ++i)
                pixel[i] = uint8_t(std::clamp(pixel[i] + pixel[i] * Share * (change / 255) / 25500, 0, 255));
        }
    }
    return photo;
}

/// Things are small in the picture: they keep more of how they are drawn.
constexpr double Strength = 0.8;
constexpr int SmallestPart = 14;

/// An element that moves, while it is still part of the drawing.
struct Marked {
    std::string id, hinge, motion;
    size_t layer;
    std::vector<art::Part> parts;
};

art::Element* FindHinge(art::Element& element)
{
    if (!element.Get("data-hinge").empty()) return &element;
    for (art::Element& child : element.children)
        if (art::Element* hinge = FindHinge(child)) return hinge;
    return nullptr;
}

/// Puts each element that moves into a group with an id of its own.
void MarkMovers(art::Element& element, size_t layer, std::vector<Marked>& marked)
{
    for (art::Element& child : element.children) {
        const std::string motion = child.Get("data-moves");
        if (motion.empty()) {
            MarkMovers(child, layer, marked);
            continue;
        }
        const std::string id = "mover" + std::to_string(marked.size());
        art::Element group{"g", {{"id", id}}, {std::move(child)}};
        Marked mover{id, "", motion, layer, art::MarkParts(group.children[0], id + "-")};
        if (art::Element* hinge = FindHinge(group)) {
            if (hinge->Get("id").empty()) hinge->Set("id", id + "hinge");
            mover.hinge = hinge->Get("id");
        }
        marked.push_back(std::move(mover));
        child = std::move(group);
    }
}

void RemoveMovers(art::Element& element)
{
    std::erase_if(element.children, [](const art::Element& child) { return child.Get("id").starts_with("mover"); });
    for (art::Element& child : element.children)
        RemoveMovers(child);
}

Mover CutOut(const art::Drawing& drawing, const Marked& marked, const Scene& scene)
{
    art::Drawing::Piece piece = drawing.DrawAlone(marked.id, Width, Height);
    if (piece.pixels.empty()) return {};
    art::Light light(piece.w, piece.h, 1, piece.x, piece.y);
    for (const art::Part& part : marked.parts)
        art::LightPart(drawing, part, Width, Height, Strength, SmallestPart, light);
    light.Shine(piece.pixels);
    const Layer& layer = scene.layers[marked.layer];
    if (!IsInAir(layer)) {
        const Air air(scene);
        for (size_t i = 0; i < piece.pixels.size(); i += 4) {
            float colour[] = {float(piece.pixels[i]), float(piece.pixels[i + 1]), float(piece.pixels[i + 2])};
            air.Change(colour, float(layer.foot.y), piece.pixels[i + 3]);
            for (size_t channel = 0; channel < 3; ++channel)
                piece.pixels[i + channel] = std::min(Byte(colour[channel]), piece.pixels[i + 3]);
        }
    }
    Point foot{piece.x + piece.w / 2., double(piece.y + piece.h)};
    if (!marked.hinge.empty()) {
        const art::Drawing::Piece hinge = drawing.DrawAlone(marked.hinge, Width, Height);
        foot = {hinge.x + hinge.w / 2., hinge.y + hinge.h / 2.};
    }
    return {marked.motion, foot, piece.x, piece.y, piece.w, piece.h, std::move(piece.pixels)};
}

/// What stands before a mover hides it.
void Hide(Mover& mover, const art::Cover& cover)
{
    for (int y = std::max(mover.y, cover.y); y < std::min(mover.y + mover.h, cover.y + cover.h); ++y)
        for (int x = std::max(mover.x, cover.x); x < std::min(mover.x + mover.w, cover.x + cover.w); ++x) {
            const int seen = 255 - cover.alpha[size_t(y - cover.y) * cover.w + x - cover.x];
            uint8_t* pixel = &mover.pixels[(size_t(y - mover.y) * mover.w + x - mover.x) * 4];
            for (int i = 0; i < 4; ++i)
                pixel[i] = uint8_t(pixel[i] * seen / 255);
        }
}

/// Where it may be seen.
void Paste(const Mover& mover, Photo& photo)
{
    for (int y = std::max(0, mover.y); y < std::min(Height, mover.y + mover.h); ++y)
        for (int x = std::max(0, mover.x); x < std::min(Width, mover.x + mover.w); ++x) {
            const uint8_t* own = &mover.pixels[(size_t(y - mover.y) * mover.w + x - mover.x) * 4];
            uint8_t* pixel = photo.At(x, y);
            for (int i = 0; i < 3; ++i)
                pixel[i] = uint8_t(std::min(255, own[i] + pixel[i] * (255 - own[3]) / 255));
        }
}

}  // namespace

Daylight::Daylight(const Scene& scene) : still(0, 0), whole(0, 0)
{
    art::Element root = art::ReadElements(scene.svg);
    const auto layerOf = [](art::Element& root, const std::string& id) -> art::Element& {
        return *std::ranges::find_if(root.children.back().children,
                                     [&](const art::Element& element) { return element.Get("id") == id; });
    };
    std::vector<Marked> marked;
    for (size_t i = 0; i < scene.layers.size(); ++i)
        if (scene.layers[i].kind == Layer::Kind::Thing || scene.layers[i].kind == Layer::Kind::Sky)
            MarkMovers(layerOf(root, scene.layers[i].id), i, marked);
    if (!marked.empty()) {
        const art::Drawing moving(art::WriteElements(root));
        for (const Marked& mover : marked)
            movers.push_back(CutOut(moving, mover, scene));
        RemoveMovers(root);
    }

    std::vector<std::vector<art::Part>> parts(scene.layers.size());
    for (size_t i = 0; i < scene.layers.size(); ++i)
        if (scene.layers[i].kind == Layer::Kind::Thing || scene.layers[i].kind == Layer::Kind::Sky)
            parts[i] = art::MarkParts(layerOf(root, scene.layers[i].id), scene.layers[i].id + "-");
    const art::Drawing drawing(art::WriteElements(root));

    Plan plan;
    art::Light light(Width, Height, 1);
    LongShadows shadows(scene.sun);
    bool isGroundSeen = false;
    for (size_t i = 0; i < scene.layers.size(); ++i) {
        const Layer& layer = scene.layers[i];
        isGroundSeen |= !layer.area.empty();
        if (isGroundSeen || !IsInAir(layer)) {
            const art::Cover cover =
                layer.area.empty() ? drawing.CoverAlone(layer.id, Width, Height) : Fill(layer.area);
            plan.Lay(cover, layer);
            light.AddFlat(cover);
            if (layer.kind == Layer::Kind::Thing) shadows.Lay(cover, layer.foot);
            for (size_t mover = 0; mover < movers.size(); ++mover)
                if (marked[mover].layer < i) Hide(movers[mover], cover);
        }
        for (const art::Part& part : parts[i])
            art::LightPart(drawing, part, Width, Height, Strength, SmallestPart, light);
    }
    shadows.Soften();
    art::Pixels pixels = drawing.Draw(Width, Height);
    light.Shine(pixels);
    Finish(scene, plan, shadows, pixels);
    whole = Photo(Width, Height, pixels);
    still = WithTufts(whole, plan);
    std::erase_if(movers, [](const Mover& mover) { return mover.pixels.empty(); });
    for (const Mover& mover : movers)
        Paste(mover, whole);
}

}  // namespace lands
