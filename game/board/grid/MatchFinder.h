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
    /// Replaces what the list holds, unless it has the groups of this board already. Every cell comes once. What can
    /// never match is a group of one, or in none.
    void PopulateAllMatches(std::vector<MatchGroup>& list);

private:
    /// All that decides how a cell is grouped.
    struct Look {
        const Item* item = nullptr;
        ItemType type = ItemType::None;
        MatchType color = MatchType::None;
        bool matches = false, hasCellItem = false, isFalling = false, isNew = false;
        bool operator==(const Look&) const = default;
    };
    static Look LookOf(const Cell& cell);
    /// Whether a cell looks other than at the last call.
    bool HasChanged();

    /// False when the cell was visited before in this search.
    bool Visit(const Cell& cell);
    bool IsVisited(const Cell& cell) const;
    /// Adds everything that touches the cell and may join.
    template <class Joins>
    void Fill(MatchGroup& group, Cell& from, const Joins& joins);
    void FillForHints(MatchGroup& group, const std::vector<Cell*>& roots, MatchType color);

    const MorvexGrid& grid;
    std::vector<unsigned> visited;  // the number of the search that was here last
    unsigned search = 0;
    std::vector<Look> looks;                           // of the existing cells
    const std::vector<MatchGroup>* grouped = nullptr;  // the list that has their groups
};

}  // namespace game
