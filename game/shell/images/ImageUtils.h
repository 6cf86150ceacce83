#pragma once
#include <string>
#include <string_view>

#include "engine/drawing/Sprite.h"
#include "game/Prelude.h"

namespace game {

/// Pictures from bytes and files. One that is missing or cannot be read is replaced by the shared default.
struct ImageUtils {
    /// The whole picture on `width` by `height` design pixels.
    static SpriteRef AssetToSprite(std::string_view bytes, int width, int height);
    /// From a file of the game's data.
    static SpriteRef ResourceToSprite(const std::string& path, int width, int height);
};

}  // namespace game
