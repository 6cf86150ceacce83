#pragma once

#include <filesystem>
#include <vector>

#include "Picture.h"

namespace art {

constexpr int PageSize = 2048;
/// Pixels around each sprite, filled with its own edge, so that filtering never mixes in a neighbour.
constexpr int Padding = 2;

/// Where a picture stands: the left top corner of the picture itself, its padding lies outside.
struct Place {
    int page = 0, x = 0, y = 0;
};

struct Page {
    int w = 0, h = 0;
    std::vector<size_t> pictures;
};

struct Layout {
    std::vector<Place> places;  ///< One for each picture.
    std::vector<Page> pages;
};

/// Packs the pictures. Those of one screen share pages; one that is larger than a page gets its own, and so does one
/// that is seen alone.
Layout Pack(const std::vector<Picture>& pictures);

/// Writes atlas.json and its pages; pages that haven't changed are left alone.
void WriteAtlas(const std::vector<Picture>& pictures, const std::filesystem::path& folder,
                const std::filesystem::path& cache);

/// Writes one PNG with the picture's premultiplied colours as they are.
void WritePng(const std::filesystem::path& file, int w, int h, const std::vector<uint8_t>& pixels);

}  // namespace art
