#pragma once

namespace game {

class MorvexGrid;

/// Moves the items that may move to other cells, so that at least one pair touches.
struct ShuffleManager {
    /// False when the board holds nothing that could make a pair; nothing has moved then.
    static bool TryShuffle(MorvexGrid& grid);
};

}  // namespace game
