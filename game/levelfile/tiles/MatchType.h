#pragma once

#include <cstdint>
#include <string_view>

namespace game {

/// The colour by which cubes and coloured pieces match. Level files store the numbers.
enum class MatchType : std::int32_t { Yellow = 0, Red = 1, Blue = 2, Green = 3, Purple = 4, Orange = 5, None = 100 };

constexpr int MatchColorCount = 6;

/// A colour from a level file: numbers that name none give None.
constexpr MatchType AsMatchType(int value)
{
    return value >= 0 && value < MatchColorCount ? MatchType{value} : MatchType::None;
}

/// As pictures are called. Empty for None.
constexpr std::string_view NameOf(MatchType color)
{
    constexpr std::string_view Names[] = {"yellow", "red", "blue", "green", "purple", "orange"};
    return color == MatchType::None ? "" : Names[int(color)];
}

}  // namespace game
