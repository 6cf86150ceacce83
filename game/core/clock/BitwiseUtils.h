#pragma once

namespace game {

struct BitwiseUtils {
    /// Positions beyond 31 begin again at 0.
    static constexpr bool IsBitSet(int value, int position) { return unsigned(value) >> (unsigned(position) & 31) & 1; }
};

}  // namespace game
