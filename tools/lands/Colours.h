#pragma once
#include <string>

namespace lands {

struct Colour {
    double r = 0, g = 0, b = 0;  ///< 0 to 1, as in a picture.

    /// From "#RRGGBB". Throws std::runtime_error.
    static Colour Parse(const std::string& hex);
    std::string Hex() const;
    Colour MixedWith(const Colour& other, double share) const;
    Colour operator*(const Colour& light) const { return {r * light.r, g * light.g, b * light.b}; }
};

/// From light to dark. The lighter ones turn towards yellow and the darker ones away from it, as in daylight.
enum class Tone { Pale, Light, Base, Deep, Shade, Rim };

Colour WithTone(const Colour& base, Tone tone);

}  // namespace lands
