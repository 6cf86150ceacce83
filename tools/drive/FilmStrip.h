#pragma once
#include "engine/drawing/Image.h"

namespace drive {

/// Pictures of a running game in one, in rows from the top left, so that movement can be looked at.
class FilmStrip {
public:
    /// A part of each picture, in pixels from the top left.
    struct Crop {
        int x, y, width, height;
    };

    /// Keeps what the picture shows of the crop.
    void Add(engine::Image& picture, Crop crop);
    /// In as many columns as make it about as wide as it is high: a viewer then shrinks it least.
    engine::Image Picture() const;

private:
    std::vector<engine::Image> frames;  // all of one size
};

}  // namespace drive
