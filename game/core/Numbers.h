#pragma once
#include <algorithm>
#include <charconv>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>

#include "game/core/TextParts.h"

namespace game {

/// A stored or sent text as a number; nothing when it is none or doesn't fit. Blanks around it don't matter.
template <class T>
std::optional<T> ReadNumber(std::string_view text)
{
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

/// The same with 0 for what is no number.
template <class T>
T ParseNumber(std::string_view text)
{
    return ReadNumber<T>(text).value_or(0);
}
inline int ParseInt(std::string_view text)
{
    return ParseNumber<int>(text);
}
inline std::int64_t ParseLong(std::string_view text)
{
    return ParseNumber<std::int64_t>(text);
}

/// Stays at the largest or smallest number instead of wrapping around.
inline int SaturatedAdd(std::int64_t a, std::int64_t b)
{
    return int(std::clamp<std::int64_t>(a + b, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace game
