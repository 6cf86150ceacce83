#pragma once
#include <filesystem>

#include "tools/art/Drawing.h"

namespace lands {

/// Softens pixels of so many bytes each.
void Blur(std::vector<uint8_t>& pixels, int w, int h, int channels, int radius);

/// A picture without transparency.
struct Photo {
    int w = 0, h = 0;
    std::vector<uint8_t> pixels;  ///< Red, green, blue; the top row first.

    Photo(int w, int h) : w(w), h(h), pixels(size_t(w) * h * 3) {}
    Photo(int w, int h, const art::Pixels& rgba);
    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * w + x) * 3]; }
    const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * w + x) * 3]; }

    /// A part of it in another size; each pixel is the mean of those that it replaces.
    Photo Part(int x, int y, int width, int height, int newWidth, int newHeight) const;
    /// Out of focus, to stand behind a board, and smaller: no detail is lost.
    static constexpr int FarOffShrink = 4;
    Photo FarOff() const;
    /// As a land that isn't reached yet.
    Photo Faded() const;
    void Paste(const Photo& part, int x, int y);
    /// Bare pixels in a file; the reader has the size already. Both throw std::runtime_error.
    void Write(const std::filesystem::path& file) const;
    void Read(const std::filesystem::path& file);
    void WriteJpeg(const std::filesystem::path& file, int quality) const;
};

}  // namespace lands
