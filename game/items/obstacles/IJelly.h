#pragma once

namespace game {

class Cell;

/// A piece that spreads into a neighbouring cell, in place of what stands there.
struct IJelly {
    virtual ~IJelly() = default;
    virtual void PlayJellySpread(Cell& target) = 0;
};

}  // namespace game
