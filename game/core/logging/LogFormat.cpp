/*
 * Fills numbered placeholders in one pass from left to right; inserted arguments are not searched
 * again.
 */
#include "game/core/logging/LogFormat.h"

#include <charconv>

namespace game {

std::string FillPlaceholders(std::string_view text, std::initializer_list<std::string> arguments)
{
    std::string filled;
    for (size_t at = 0; at < text.size();) {
        size_t open = text.find('{', at);
        if (open == text.npos) open = text.size();
        filled += text.substr(at, open - at);
        at = open;
        if (at == text.size()) break;
        size_t index = 0;
        const char* end = text.data() + text.size();
        auto [stop, error] = std::from_chars(text.data() + open + 1, end, index);
        if (error == std::errc() && stop != end && *stop == '}' && index < arguments.size()) {
            filled += arguments.begin()[index];
            at = size_t(stop - text.data()) + 1;
        } else {
            // Only the brace is copied and the search goes on behind it: with one argument "a",
            // "{7}" stays as it is and "{{0}" becomes "{a".
            filled += text[at++];
        }
    }
    return filled;
}

}  // namespace game
