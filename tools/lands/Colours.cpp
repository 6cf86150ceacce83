/*
 * Reads and writes colours as hex and derives the tones of a base colour. WithTone takes the
 * colour apart with See into lightness, chroma and hue, changes these by the row of Steps for the
 * tone, and puts it together again with Show, which clips what a screen can't display.
 */
#include "tools/lands/Colours.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <stdexcept>

namespace lands {

namespace {

/// Lightness, chroma and hue as the eye sees them (the Oklab space).
struct Seen {
    double lightness, chroma, hue;  // hue in degrees
};

double ToLinear(double c)
{
    return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
}

double FromLinear(double c)
{
    // The matrix in Show can give values below 0, for which pow would return no number.
    c = std::clamp(c, 0.0, 1.0);
    return c <= 0.0031308 ? c * 12.92 : 1.055 * std::pow(c, 1 / 2.4) - 0.055;
}

Seen See(const Colour& colour)
{
    const double r = ToLinear(colour.r), g = ToLinear(colour.g), b = ToLinear(colour.b);
    const double l = std::cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
    const double m = std::cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
    const double s = std::cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
    const double a = 1.9779984951 * l - 2.4285922050 * m + 0.4505937099 * s;
    const double c = 0.0259040371 * l + 0.7827717662 * m - 0.8086757660 * s;
    // The hue is brought to 0 to 360 because WithTone compares it with fixed angles.
    const double hue = std::atan2(c, a) * 180 / std::numbers::pi;
    return {0.2104542553 * l + 0.7936177850 * m - 0.0040720468 * s, std::hypot(a, c), hue < 0 ? hue + 360 : hue};
}

Colour Show(const Seen& seen)
{
    const double angle = seen.hue * std::numbers::pi / 180;
    const double a = seen.chroma * std::cos(angle), c = seen.chroma * std::sin(angle);
    // The cubes undo the cube roots taken in See.
    const double l = std::pow(seen.lightness + 0.3963377774 * a + 0.2158037573 * c, 3);
    const double m = std::pow(seen.lightness - 0.1055613458 * a - 0.0638541728 * c, 3);
    const double s = std::pow(seen.lightness - 0.0894841775 * a - 1.2914855480 * c, 3);
    return {FromLinear(4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s),
            FromLinear(-1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s),
            FromLinear(-0.0041960863 * l - 0.7034186147 * m + 1.7076147010 * s)};
}

struct Step {
    double white;   // share of the way to white
    double dark;    // factor of the lightness
    double chroma;  // factor
    double turn;    // degrees away from yellow
};
// In the order of Tone, which is the index. The row for Base is there only to keep that order, as
// WithTone returns before reading it.
constexpr Step Steps[] = {
    {0.72, 1, 0.4, -6}, {0.36, 1, 0.8, -8}, {0, 1, 1, 0}, {0, 0.89, 1.12, 6}, {0, 0.72, 1, 12}, {0, 0.52, 0.8, 16},
};

}  // namespace

Colour Colour::Parse(const std::string& hex)
{
    unsigned r, g, b;
    // The length is tested too, since sscanf alone would accept "#12345" with 5 as the last
    // channel.
    if (hex.size() != 7 || std::sscanf(hex.c_str(), "#%2x%2x%2x", &r, &g, &b) != 3)
        throw std::runtime_error("'" + hex + "' is no colour: write #RRGGBB or a name");
    return {r / 255.0, g / 255.0, b / 255.0};
}

std::string Colour::Hex() const
{
    // Without clamping, a channel above 1 would need three digits and push the last ones out of
    // the text.
    const auto byte = [](double c) { return unsigned(std::lround(std::clamp(c, 0.0, 1.0) * 255)); };
    char text[8];
    std::snprintf(text, sizeof text, "#%02X%02X%02X", byte(r), byte(g), byte(b));
    return text;
}

Colour Colour::MixedWith(const Colour& other, double share) const
{
    return {r + (other.r - r) * share, g + (other.g - g) * share, b + (other.b - b) * share};
}

Colour WithTone(const Colour& base, Tone tone)
{
    // Returned as it is, so no rounding on the way through Oklab changes it.
    if (tone == Tone::Base) return base;
    constexpr double Yellow = 105, Blue = 275, Grey = 0.03;
    const Step& step = Steps[size_t(tone)];
    Seen seen = See(base);
    // A lightness of 0.5 becomes 0.5 + 0.5 * 0.72 = 0.86 for Pale and 0.5 * 0.72 = 0.36 for Shade.
    seen.lightness = (seen.lightness + (1 - seen.lightness) * step.white) * step.dark;
    if (seen.chroma < Grey) {  // what is white or grey has blue shadows
        // Deep gives 0.35 * 0.11 = 0.0385 and Shade the limit of 0.09. For the light tones it is
        // 0, so they keep their own hue.
        const double blue = std::min(0.35 * (1 - step.dark), 0.09);
        return Show({seen.lightness, std::max(seen.chroma, blue), blue > seen.chroma ? Blue : seen.hue});
    }
    const bool isWarm = seen.hue < Yellow || seen.hue > Blue;
    // For Shade, a red at 30 turns to 18 and a green at 140 to 152. Cold hues stop at blue instead
    // of turning on into violet; a negative turn leads back towards yellow.
    seen.hue += isWarm ? -step.turn : std::min(step.turn, std::max(0.0, Blue - seen.hue));
    seen.chroma *= step.chroma;
    return Show(seen);
}

}  // namespace lands
