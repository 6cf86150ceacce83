#pragma once
#include <string_view>
#include <vector>

#include "engine/drawing/Sprite.h"

namespace engine {

/// Symbols in colour, from the device's own font: one picture for one symbol or for several that belong together, such
/// as a flag or a family.
struct Emoji {
    size_t first = 0, characters = 0;  // that it stands for
    SpriteRef picture;

    /// In the order of the text.
    static std::vector<Emoji> AllIn(std::u32string_view text);
};

}  // namespace engine
