#pragma once
#include <vector>

namespace game {

/// Weighted chance over running sums of weights.
struct Statistics {
    /// -1 when all weigh nothing. A single entry is given without drawing.
    static int GetRandomWeightedIndex(const std::vector<int>& sums);
    /// Weights to running sums, in place.
    static void ConvertToWeightedArray(std::vector<int>& weights);
};

}  // namespace game
