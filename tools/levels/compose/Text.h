#pragma once
#include <sstream>
#include <string>

namespace compose {

/// Texts and numbers, one after the other.
template <class... Parts>
std::string Text(const Parts&... parts)
{
    std::ostringstream text;
    (text << ... << parts);
    return text.str();
}

}  // namespace compose
