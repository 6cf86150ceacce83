#pragma once
#include <vector>

#include "game/board/grid/MatchGroup.h"

namespace game {

class MorvexGrid;

/// Finds touching cubes of one colour and touching special items.
class MatchFinder {
public:
    explicit MatchFinder(const MorvexGrid& grid);

    /// For a tap on an item that is not special.
    MatchGroup GetSingleMatch(Cell& cell);
    /// For a tap on a special item.
    MatchGroup GetComboMatch(Cell& cell);
    void PopulateAllMatches(std::vector<MatchGroup>& list);

private:
    const MorvexGrid& grid;
    std::vector<unsigned> visited;  // the number of the search that was here last
    unsigned search = 0;
};

}  // namespace game
