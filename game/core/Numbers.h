#pragma once
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <type_traits>

#include "game/core/TextParts.h"

namespace game {

/// The whole text as a number, with a decimal point and no separators; nothing when it is none or doesn't fit. Blanks
/// around it don't matter.
template <class T>
std::optional<T> ReadNumber(std::string_view text)
{
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(number)) return {};
    return number;
}
inline std::optional<int> ReadInt(std::string_view text)
{
    return ReadNumber<int>(text);
}

// The same with 0 for what is no number.
inline int ParseInt(std::string_view text)
{
    return ReadInt(text).value_or(0);
}
inline std::int64_t ParseLong(std::string_view text)
{
    return ReadNumber<std::int64_t>(text).value_or(0);
}

/// Stays at the largest or smallest number instead of wrapping around.
inline int SaturatedAdd(std::int64_t a, std::int64_t b)
{
    constexpr std::int64_t Least = std::numeric_limits<int>::min(), Most = std::numeric_limits<int>::max();
    std::int64_t sum = 0;
    if (__builtin_add_overflow(a, b, &sum)) sum = a > 0 ? Most : Least;
    return int(std::clamp(sum, Least, Most));
}

}  // namespace game
