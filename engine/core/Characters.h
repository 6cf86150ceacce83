#pragma once
#include <algorithm>
#include <string>
#include <string_view>

namespace engine {

// Texts by the characters that a player sees, each of which has up to four bytes.

inline bool StartsCharacter(char byte)
{
    return (byte & 0xC0) != 0x80;
}

inline int CountCharacters(std::string_view text)
{
    return int(std::ranges::count_if(text, StartsCharacter));
}

/// So many at most.
inline std::string FirstCharacters(std::string_view text, int count)
{
    std::size_t end = 0;
    for (; end < text.size(); ++end)
        if (StartsCharacter(text[end]) && count-- == 0) break;
    return std::string(text.substr(0, end));
}

}  // namespace engine
