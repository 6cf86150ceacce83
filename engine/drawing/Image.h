#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Pixels in memory: red, green, blue, alpha, the top row first. Colours are premultiplied with alpha.
struct Image {
    int width = 0, height = 0;
    std::vector<unsigned char> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height * 4) {}
    bool IsEmpty() const { return pixels.empty(); }
    unsigned char* At(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }

    void Premultiply();
    void FlipRows();
    /// Half as wide and high, and at least one pixel.
    Image Halved() const;
    /// The longer side of a PNG or JPEG, by what it says of itself; 0 when it isn't one. Decodes nothing.
    static int LongerSideOf(std::string_view bytes);
    /// From a PNG or JPEG; empty when it isn't one. Any thread.
    static Image Decode(std::string_view bytes, bool premultiplied);
    std::string ToPng() const;
};

}  // namespace engine
