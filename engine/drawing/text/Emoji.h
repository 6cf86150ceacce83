#pragma once
#include <string_view>

#include "engine/drawing/Sprite.h"

namespace engine {

/// Symbols in colour, from the device's own font: one picture for one symbol or for several that belong together, such
/// as a flag or a family.
struct Emoji {
    size_t characters = 0;  // that it stands for; 0: the text doesn't begin with one
    SpriteRef picture;

    static Emoji AtStartOf(std::u32string_view text);
};

}  // namespace engine
