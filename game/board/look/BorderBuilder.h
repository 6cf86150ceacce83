#pragma once

namespace game {

class MorvexGrid;

/// Draws the board's plate with its frame from 15 pieces, one on each corner and edge between the cells.
struct BorderBuilder {
    static void Build(const MorvexGrid& grid);
};

}  // namespace game
