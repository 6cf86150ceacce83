#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "Sources.h"

namespace art {

/// A rendered sprite: pixels with premultiplied alpha, four bytes each (red, green, blue, alpha), the top row first.
struct Picture {
    std::string name;
    uint64_t key = 0;                       ///< Changes when the picture or the scale changes.
    int w = 0, h = 0;                       ///< In pixels.
    double width = 0, height = 0;           ///< In design pixels.
    std::array<double, 2> pivot{0.5, 0.5};  ///< From the left bottom corner, 0 to 1.
    std::array<double, 4> slice{};          ///< Borders that keep their size when stretched: left, top, right, bottom.
    std::vector<uint8_t> pixels;
};

/// Pictures longer than this many design pixels are drawn at scale 1 unless they say otherwise.
constexpr double LargePicture = 900;

/// Draws one SVG. Throws std::runtime_error.
void Draw(const std::string& svg, double scale, Picture& picture);

/// Draws all sources on all cores. What `cache` holds from an earlier run isn't drawn again.
/// Throws std::runtime_error, naming each broken file.
std::vector<Picture> Render(const std::vector<Source>& sources, double scale, const std::filesystem::path& cache);

}  // namespace art
