#include "game/board/grid/GridExtensions.h"

#include <algorithm>

namespace game {

namespace {

/// Cells to each side that the rings reach.
constexpr int Reach = 8;
/// The largest squared distance of each ring.
constexpr std::array<int, GridExtensions::RingCount> RingEnds{2, 5, 10, 18, 29, 41, 53, 68, 85, 128};

}  // namespace

std::array<std::vector<Cell*>, GridExtensions::RingCount> GridExtensions::GetCircles(const MorvexGrid& grid,
                                                                                     const Cell& center)
{
    std::array<std::vector<Cell*>, RingCount> rings;
    for (int dx = -Reach; dx <= Reach; ++dx)
        for (int dy = -Reach; dy <= Reach; ++dy) {
            Cell* cell = dx || dy ? grid.At(center.X + dx, center.Y + dy) : nullptr;
            if (!cell) continue;
            auto ring = std::lower_bound(RingEnds.begin(), RingEnds.end(), dx * dx + dy * dy);
            rings[ring - RingEnds.begin()].push_back(cell);
        }
    return rings;
}

}  // namespace game
