/*
 * Copies cut-out parts of pictures into one sheet, row by row, with a white gap between
 * neighbours. The first frame's size sets the grid, so all frames must have that size.
 */
#include "tools/drive/FilmStrip.h"

#include <algorithm>

namespace drive {

using engine::Image;

namespace {

constexpr int Gap = 4;

// Four bytes a pixel. It does no clipping itself: both rectangles must lie within their images.
void Copy(Image& from, int x, int y, Image& to, int toX, int toY, int width, int height)
{
    for (int row = 0; row < height; ++row)
        std::copy_n(from.At(x, y + row), size_t(width) * 4, to.At(toX, toY + row));
}

}  // namespace

void FilmStrip::Add(Image& picture, Crop crop)
{
    Image& frame = frames.emplace_back(crop.width, crop.height);
    Copy(picture, crop.x, crop.y, frame, 0, 0, crop.width, crop.height);
}

Image FilmStrip::Picture() const
{
    if (frames.empty()) return {};
    const int count = int(frames.size()), width = frames[0].width + Gap, height = frames[0].height + Gap;
    auto rowsOf = [count](int columns) { return (count + columns - 1) / columns; };
    int columns = 1;
    // Adds columns while the sheet stays no wider than high. Twelve square frames end at 4 columns
    // and 3 rows, as 5 columns would exceed 3 rows.
    while (columns < count && (columns + 1) * width <= rowsOf(columns) * height)
        ++columns;
    Image strip(columns * width - Gap, rowsOf(columns) * height - Gap);
    std::fill(strip.pixels.begin(), strip.pixels.end(), 255);
    for (int i = 0; i < count; ++i) {
        Image frame = frames[size_t(i)];
        Copy(frame, 0, 0, strip, i % columns * width, i / columns * height, frame.width, frame.height);
    }
    return strip;
}

}  // namespace drive
