#pragma once
#include <string_view>
#include <vector>

#include "engine/drawing/Sprite.h"

namespace engine {

/// One character of a text with what the tags around it say.
struct MarkedCharacter {
    char32_t character = 0;
    /// Height of its line: in design pixels, or as a factor of the text's own size.
    float size = 1;
    bool sizeIsFactor = true;
    bool bold = false;
    /// No line break beside it.
    bool together = false;
    bool hasColor = false;
    /// Its alpha is a factor of the text's alpha.
    Color color;
    /// Shown in place of a character.
    SpriteRef sprite;
};

std::vector<MarkedCharacter> ReadMarkup(std::string_view text, bool markup);

}  // namespace engine
