#pragma once
#include <string>

namespace game {

/// With a comma between thousands.
inline std::string FormatInt(int number)
{
    std::string text = std::to_string(number);
    for (int at = int(text.size()) - 3; at > (number < 0); at -= 3)
        text.insert(at, ",");
    return text;
}

}  // namespace game
