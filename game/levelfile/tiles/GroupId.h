#pragma once

#include <cstdint>

namespace game {

/// A spawn group of the level: a weighted set of tiles that fills the board.
enum class GroupId : std::int32_t {
    None = 0,
    All = 1,
    Group1 = 2,
    Group2 = 3,
    Group3 = 4,
    Group4 = 5,
    Group5 = 6,
    Group6 = 7,
    Group7 = 8,
    Group8 = 9,
    Group9 = 10,
    Group10 = 11,
    Group11 = 12,
};

}  // namespace game
