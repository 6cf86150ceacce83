#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Cushion.h"

struct _RsvgHandle;
struct _cairo;

namespace art {

/// Pixels with premultiplied alpha, four bytes each (red, green, blue, alpha), the top row first.
using Pixels = std::vector<uint8_t>;

/// An SVG that librsvg draws, whole or one element at a time.
class Drawing {
public:
    /// Throws std::runtime_error.
    explicit Drawing(const std::string& svg);

    double Width() const { return width; }
    double Height() const { return height; }

    /// The whole drawing, stretched to this size. Throws std::runtime_error.
    Pixels Draw(int w, int h) const;

    /// In pixels of the whole drawing. It may begin or end outside.
    struct Place {
        int x = 0, y = 0, w = 0, h = 0;
    };
    struct Piece : Place {
        Pixels pixels;
    };
    /// The element with this id alone and whole, where it is in a drawing of that size; nothing if it is smaller than
    /// `smallest` pixels.
    Piece DrawAlone(const std::string& id, int w, int h, int smallest = 0) const;
    /// What it covers.
    Cover CoverAlone(const std::string& id, int w, int h) const;

private:
    Place Find(const std::string& id, int w, int h) const;
    void DrawLayer(_cairo* canvas, const std::string& id, const Place& place, int w, int h) const;

    struct Freed {
        void operator()(_RsvgHandle* handle) const;
    };
    std::unique_ptr<_RsvgHandle, Freed> handle;
    double width = 0, height = 0;
};

}  // namespace art
