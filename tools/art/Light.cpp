/*
 * Collects for each pixel how far its colour moves towards four other tones, then applies this to
 * the colours in one go. `AddPart` casts the part's shadow over what was added before, then treats
 * the part as a cushion and lays its own tones on top; `AddFlat` wipes out the tones it covers.
 * Later parts hide earlier ones in proportion to their alpha, so they must come from back to
 * front, with `Shine` last. Covers lie in pixels of the whole drawing; `left` and `top` bring them
 * into the picture.
 */
#include "Light.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace art {
namespace {

// The way to the light, for a viewer who looks along z.
constexpr float LightX = -0.50f, LightY = -0.62f, LightZ = 0.60f;
/// Of a cushion's real slope.
constexpr float Slope = 0.8f;

// At strength 1 `deep` reaches at most 0.5 + 0.15 and `bright` 0.45 + 0.25, so a byte holds them
// up to a strength of about 1.4.
constexpr float MostDeep = 0.5f, MostBright = 0.45f, MostGloss = 0.25f, MostRim = 0.55f;
/// The last pixels before a part's edge.
constexpr float EdgeWidth = 6, EdgeDeep = 0.15f;
// The first three are design pixels, which `CastShadow` scales.
constexpr float ShadowX = 5, ShadowY = 9, ShadowSoft = 5, ShadowStrength = 0.5f;

/// Mean of the pixels within `radius`, along rows or columns.
void Blur(std::vector<float>& values, int length, int step, int lines, int line, int radius)
{
    // The zeros at both ends stand for what lies outside. The line is copied because the results
    // overwrite it.
    std::vector<float> before(size_t(length) + 2 * radius + 1);
    const float share = 1.f / float(2 * radius + 1);
    for (int i = 0; i < lines; ++i) {
        float* first = &values[size_t(i) * line];
        for (int at = 0; at < length; ++at)
            before[size_t(at) + radius] = first[size_t(at) * step];
        float sum = 0;
        for (int at = 0; at < 2 * radius; ++at)
            sum += before[at];
        for (int at = 0; at < length; ++at) {
            sum += before[size_t(at) + 2 * radius];
            first[size_t(at) * step] = sum * share;
            sum -= before[at];
        }
    }
}

float Between(float value, float low, float high)
{
    return std::clamp((value - low) / (high - low), 0.f, 1.f);
}

struct Rgb {
    float r, g, b;
    Rgb MixedWith(const Rgb& other, float share) const
    {
        return {r + (other.r - r) * share, g + (other.g - g) * share, b + (other.b - b) * share};
    }
};

/// The ratio of two channels, 0 to 255, as it is in the shade.
float ShadedRatio(float ratio)
{
    // A table spares a pow for each channel. `ratio` must lie within 0 to 1; 0.5 reads entry 127,
    // about 0.3.
    static const std::array<float, 256> Ratios = [] {
        std::array<float, 256> ratios{};
        for (size_t i = 0; i < ratios.size(); ++i)
            ratios[i] = std::pow(float(i) / 255, 1.75f);
        return ratios;
    }();
    return Ratios[size_t(ratio * 255)];
}

/// Darker and more saturated: yellow turns to orange, white to blue, nothing to grey.
Rgb Deepened(const Rgb& colour)
{
    constexpr float Darker = 0.86f;
    constexpr Rgb ShadedWhite{0.69f, 0.74f, 0.93f};
    const float most = std::max({colour.r, colour.g, colour.b}), least = std::min({colour.r, colour.g, colour.b});
    if (most <= 0) return colour;
    const float lit = most * Darker;
    const Rgb own{lit * ShadedRatio(colour.r / most), lit * ShadedRatio(colour.g / most),
                  lit * ShadedRatio(colour.b / most)};
    // A colour without saturation becomes all bluish white, one with 0.12 or more keeps its own
    // shade: yellow (1, 0.8, 0) turns to about (0.86, 0.58, 0).
    const float white = 1 - Between((most - least) / most, 0, 0.12f);
    return own.MixedWith({ShadedWhite.r * most, ShadedWhite.g * most, ShadedWhite.b * most}, white);
}

}  // namespace

Light::Light(int w, int h, double scale, int left, int top)
    : w(w), h(h), scale(float(scale)), left(left), top(top), tones(size_t(w) * h)
{
}

template <typename Change>
void Light::ForEach(const Cover& cover, Change change)
{
    // The loops leave out what lies outside the picture: if firstX is -3, they begin at column 3
    // of the cover.
    const int firstX = cover.x - left, firstY = cover.y - top;
    for (int y = std::max(0, -firstY); y < std::min(cover.h, h - firstY); ++y)
        for (int x = std::max(0, -firstX); x < std::min(cover.w, w - firstX); ++x)
            if (cover.alpha[size_t(y) * cover.w + x]) change(tones[size_t(firstY + y) * w + firstX + x], x, y);
}

void Light::AddFlat(const Cover& cover)
{
    ForEach(cover, [&](Tones& tone, int x, int y) {
        // Under a soft edge the tones stay in part: alpha 51 leaves 204 of 255, so a tone of 100
        // becomes 80.
        const int rest = 255 - cover.alpha[size_t(y) * cover.w + x];
        if (rest == 0) return void(tone = {});
        for (uint8_t* share : {&tone.deep, &tone.bright, &tone.rim, &tone.shadow})
            *share = uint8_t(*share * rest / 255);
    });
}

void Light::CastShadow(const Cover& cover, float strength)
{
    // A small part lies closer to what is behind it.
    const float size = scale * std::clamp(float(std::min(cover.w, cover.h)) / (60 * scale), 0.3f, 1.f);
    // Two passes spread the shadow by twice the radius, so the margin holds all of it. At scale 2
    // a part 60 pixels across gets size 1, radius 3 and margin 6.
    const int radius = std::max(1, int(std::lround(ShadowSoft * size / 2))), margin = 2 * radius;
    const int width = cover.w + 2 * margin, height = cover.h + 2 * margin;
    std::vector<float> shadow(size_t(width) * height);
    for (int y = 0; y < cover.h; ++y)
        for (int x = 0; x < cover.w; ++x)
            shadow[size_t(y + margin) * width + x + margin] = float(cover.alpha[size_t(y) * cover.w + x]) / 255;
    for (int pass = 0; pass < 2; ++pass) {
        Blur(shadow, width, 1, height, width, radius);
        Blur(shadow, height, width, width, 1, radius);
    }
    const int firstX = cover.x - left - margin + int(ShadowX * size);
    const int firstY = cover.y - top - margin + int(ShadowY * size);
    for (int y = std::max(0, -firstY); y < std::min(height, h - firstY); ++y)
        for (int x = std::max(0, -firstX); x < std::min(width, w - firstX); ++x) {
            uint8_t& own = tones[size_t(firstY + y) * w + firstX + x].shadow;
            // Overlapping shadows don't add up; the strongest stays.
            own = std::max(own, uint8_t(shadow[size_t(y) * width + x] * strength * 255));
        }
}

void Light::AddPart(const Cover& cover, double strength, bool isHollow)
{
    const float share = float(strength);
    // The shadow also falls on the part's own pixels, where laying 0 below takes it away again. So
    // it has to be cast first.
    if (!isHollow) CastShadow(cover, ShadowStrength * share);
    const Cushion cushion(cover);
    // The half vector between the light and the viewer, for the gloss.
    constexpr float HalfLength = 1.789f, HalfX = LightX / HalfLength, HalfY = LightY / HalfLength,
                    HalfZ = (LightZ + 1) / HalfLength;
    const auto square = [&](int x, int y) {
        return x < 0 || y < 0 || x >= cover.w || y >= cover.h ? 0 : cushion.squares[size_t(y) * cover.w + x];
    };
    ForEach(cover, [&](Tones& tone, int x, int y) {
        const float alpha = float(cover.alpha[size_t(y) * cover.w + x]) / 255;
        // The cushion is 0 where alpha is 127 or less; the lower bound keeps the division by the
        // root finite there.
        const float high = std::max(square(x, y), 0.5f);
        // The slope of the root, from that of the square.
        const float dx = (square(x + 1, y) - square(x - 1, y)) / 2, dy = (square(x, y + 1) - square(x, y - 1)) / 2;
        // The height is the root of the square s, so its slope is s' / (2 * sqrt(s)): a slope of 6
        // at a square of 25 gives 0.6, and `Slope` makes it 0.48.
        const float root = 2 * std::sqrt(high);
        float nx = -dx / root * Slope, ny = -dy / root * Slope;
        const float length = 1 / std::sqrt(nx * nx + ny * ny + 1);
        nx *= length, ny *= length;
        const float nz = length;

        const float lit = nx * LightX + ny * LightY + nz * LightZ;
        const float gloss = std::max(0.f, nx * HalfX + ny * HalfY + nz * HalfZ);
        const float gloss2 = gloss * gloss, gloss4 = gloss2 * gloss2, gloss8 = gloss4 * gloss4;
        // Near an edge the square rises about evenly from 0, so dividing it by its slope gives the
        // distance. On top the slope vanishes and the quotient grows large; the 0.01 keeps it
        // finite.
        const float edge = high / (std::hypot(dx, dy) + 0.01f) / scale;  // design pixels to the edge
        const float away = Between(-(nx * LightX + ny * LightY), 0.35f, 0.8f);

        // Where the cushion is level, `lit` equals LightZ: both Between terms of `lit` are 0, and
        // a gloss of about 0.04 is left.
        const float deep = MostDeep * Between(-lit, -LightZ, 0.45f) + EdgeDeep * (1 - Between(edge, 0, EdgeWidth));
        const float bright = MostBright * Between(lit, LightZ, 1) + MostGloss * gloss8 * gloss8;
        // Only on slopes that face away from the light: full up to 3 design pixels from the edge,
        // gone at 15.
        const float rim = MostRim * away * away * (1 - Between(edge, EdgeWidth / 2, 2.5f * EdgeWidth));
        const auto lay = [&](uint8_t& below, float above) {
            // Alpha decides how much of what lies below is replaced: 40 below and 0.5 above at
            // share 1 and alpha 0.5 give 84.
            below = uint8_t(float(below) + (above * share * 255 - float(below)) * alpha + 0.5f);
        };
        lay(tone.deep, deep);
        lay(tone.bright, bright);
        lay(tone.rim, rim);
        lay(tone.shadow, 0);
    });
}

void Light::Shine(std::vector<uint8_t>& pixels) const
{
    constexpr Rgb Sky{0.702f, 0.875f, 1};
    constexpr float DarkEnd = 0.2f, LitBegin = 0.42f;
    for (size_t i = 0; i < tones.size(); ++i) {
        const Tones& tone = tones[i];
        uint8_t* pixel = &pixels[i * 4];
        // Also keeps the division by alpha from meeting 0.
        if (pixel[3] == 0 || !(tone.deep | tone.bright | tone.rim | tone.shadow)) continue;
        const float alpha = pixel[3];
        Rgb colour{pixel[0] / alpha, pixel[1] / alpha, pixel[2] / alpha};
        // A brightness up to 0.2 takes no light, one from 0.42 on takes all. Past the next check
        // `most` is above 0 and can divide.
        const float takes = Between(0.3f * colour.r + 0.59f * colour.g + 0.11f * colour.b, DarkEnd, LitBegin);
        if (takes <= 0) continue;
        const Rgb deep = Deepened(colour);
        const float most = std::max({colour.r, colour.g, colour.b});
        const Rgb bright = Rgb{1, 1, 1}.MixedWith({colour.r / most, colour.g / most, colour.b / most}, 0.35f);
        const float share = takes / 255;
        colour = colour.MixedWith(deep, float(tone.deep) * share)
                     .MixedWith(bright, float(tone.bright) * share)
                     .MixedWith(Sky, float(tone.rim) * share);
        // Works on the colour that is already lit, so it dims gloss and rim too.
        if (tone.shadow) {
            const Rgb shaded = Deepened(colour);
            colour =
                colour.MixedWith({shaded.r * 0.75f, shaded.g * 0.75f, shaded.b * 0.75f}, float(tone.shadow) * share);
        }
        // Even numbers only: nobody sees it, and the file is a fifth smaller.
        const auto byte = [&](float c) { return uint8_t(int(std::clamp(c, 0.f, 1.f) * alpha + 0.5f) & ~1); };
        // `byte` multiplies by alpha again. Clearing the last bit only lowers a number, so no
        // channel exceeds alpha; a full one at alpha 255 ends at 254.
        pixel[0] = byte(colour.r), pixel[1] = byte(colour.g), pixel[2] = byte(colour.b);
    }
}

}  // namespace art
