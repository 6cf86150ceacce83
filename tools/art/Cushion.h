#pragma once

#include <cstdint>
#include <vector>

namespace art {

/// The part of a picture that one shape covers.
struct Cover {
    int x = 0, y = 0, w = 0, h = 0;  ///< In pixels of the picture.
    std::vector<uint8_t> alpha;      ///< Row by row; 255 covers the pixel.
};

/// A shape as if it were a cushion filled with air.
struct Cushion {
    /// For each pixel of the cover the squared height. A disc becomes half a ball.
    std::vector<float> squares;

    explicit Cushion(const Cover& cover);
};

}  // namespace art
