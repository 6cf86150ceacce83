#pragma once
#include <string>

#include "engine/files/Texts.h"

namespace game {

/// With the language's mark between thousands.
inline std::string FormatInt(int number)
{
    std::string text = std::to_string(number);
    for (int at = int(text.size()) - 3; at > (number < 0); at -= 3)
        text.insert(at, engine::Texts::Get("ThousandsMark"));
    return text;
}

}  // namespace game
