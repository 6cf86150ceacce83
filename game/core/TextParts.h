#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Without the blanks around it.
inline std::string_view Trim(std::string_view text)
{
    constexpr const char* Blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    return text.substr(0, text.find_last_not_of(Blanks) + 1);
}

/// ASCII letters only, whatever the device's language.
inline std::string LowerCase(std::string_view text)
{
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

/// The parts between the separators; an empty text has one, an empty one.
inline std::vector<std::string> Split(const std::string& text, char separator)
{
    std::vector<std::string> parts;
    for (std::size_t start = 0; start <= text.size();) {
        std::size_t end = std::min(text.find(separator, start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

}  // namespace game
