#pragma once
#include <array>
#include <vector>

#include "game/board/grid/MorvexGrid.h"

namespace game {

struct GridExtensions {
    static constexpr int RingCount = 10;
    /// The cells around one, holes included, in rings from the inside out. Rings off the board are empty.
    static std::array<std::vector<Cell*>, RingCount> GetCircles(const MorvexGrid& grid, const Cell& center);
};

}  // namespace game
