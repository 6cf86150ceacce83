#pragma once
#include <memory>
#include <vector>

#include "game/board/grid/Cell.h"
#include "game/board/grid/MatchGroup.h"

namespace game {

class Level;
class MatchFinder;

/// The board of one attempt at a level. Its shape never changes; its cells are walked column by column from the left,
/// each from the bottom, and that order decides ties everywhere.
class MorvexGrid {
public:
    /// `cells` column by column; every place holds a cell, holes included.
    MorvexGrid(std::vector<Cell*> cells, int width, int height);
    ~MorvexGrid();

    const int Width, Height;
    Level* CurrentLevel = nullptr;

    /// Null off the board.
    Cell* At(int x, int y) const;
    const std::vector<Cell*>& WalkOnAll() const { return cells; }
    const std::vector<Cell*>& WalkOnExistings() const { return existing; }
    /// One step away, holes included; null off the board.
    Cell* GetCellWithDirection(const Cell* source, Direction direction) const;
    /// Null for a collider that is no cell of this board.
    Cell* CellOf(const Collider* collider) const;

    /// The group that a tap here would act on. Empty when there is none.
    MatchGroup GetMatch(Cell* cell) const;
    /// The whole board in groups, for the hints.
    void PopulateAllMatchesIntoList(std::vector<MatchGroup>& list) const;

    /// A tap by the player: makes the move or shows why not.
    void UserPerfomedTouchOnCell(Cell* cell);
    /// Hits what is in one cell, as everything that destroys does. `group` is the tapped colour group. True when
    /// something took the hit and left.
    bool ExplodeCell(Cell* cell, MatchGroup* group = nullptr, bool forceSameFrame = false);
    /// Puts the item that an exploded one released into its cell.
    static void CreateSubItem(Item* subItem, Cell& cell);
    /// For developers: hits a cell as the hammer does.
    void AdminClickTool(Item* item, Cell* cell);

private:
    void FireSpecialItem(Cell& cell, MatchGroup& group);
    void ExplodeGroup(Cell& cell, MatchGroup& group);
    void HitNeighbours(Cell& cell, MatchGroup& group, MatchType color);

    std::vector<Cell*> cells, existing;
    std::unique_ptr<MatchFinder> matchFinder;
};

}  // namespace game
