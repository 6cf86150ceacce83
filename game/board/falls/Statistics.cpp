/*
 * Turns weights into running sums and draws an index from them in proportion.
 */
#include "game/board/falls/Statistics.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Random.h"
#include "game/Prelude.h"

namespace game {

int Statistics::GetRandomWeightedIndex(const std::vector<int>& sums)
{
    if (sums.size() <= 1) return int(sums.size()) - 1;
    int drawn = Random::Range(0, sums.back());
    // The first sum above the draw wins: weights 2, 0, 3 become 2, 2, 5, so a draw of 2 gives
    // index 2.
    auto found = std::upper_bound(sums.begin(), sums.end(), drawn);
    return found == sums.end() ? -1 : int(found - sums.begin());
}

void Statistics::ConvertToWeightedArray(std::vector<int>& weights)
{
    std::partial_sum(weights.begin(), weights.end(), weights.begin());
}

}  // namespace game
