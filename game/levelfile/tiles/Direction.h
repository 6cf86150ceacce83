#pragma once

#include <cstdint>

namespace game {

/// The eight neighbours of a cell. Level files store the numbers.
enum class Direction : std::int32_t {
    None = 0,
    Up = 1,
    Down = 2,
    LeftUp = 3,
    Left = 4,
    LeftDown = 5,
    RightUp = 6,
    Right = 7,
    RightDown = 8,
};

}  // namespace game
