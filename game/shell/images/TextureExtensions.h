#pragma once
#include "engine/drawing/Image.h"
#include "game/Prelude.h"

namespace game {

struct TextureExtensions {
    /// The image at another size; a size below 2 becomes 1. Every pixel is the mean of what it covers, so that a large
    /// photograph stays smooth as a small one.
    static Image ResizePro(const Image& image, int width, int height);
};

}  // namespace game
