/*
 * Groups neighbouring cells by flood fill, corners not counted. A tap asks for the one group
 * around its cell, by colour or by being special, while `PopulateAllMatches` splits the whole
 * board into groups and skips the work when nothing has changed. The searches share `visited`,
 * which stores the number of the search that last reached a cell, so raising `search` clears all
 * marks at once. Each search must raise it before its first visit.
 */
#include "game/board/grid/MatchFinder.h"

#include "game/board/grid/MorvexGrid.h"
#include "game/items/base/SpecialItem.h"

namespace game {

namespace {

bool JoinsCombos(const Item& item)
{
    return item.IsSpecialItem() && !static_cast<const SpecialItem&>(item).CanNotJoinToCombo;
}

}  // namespace

MatchFinder::MatchFinder(const MorvexGrid& grid) : grid(grid), visited(grid.Width * grid.Height) {}

bool MatchFinder::IsVisited(const Cell& cell) const
{
    // Laid out column by column, x * Height + y, like the grid's own cells.
    return visited[cell.X * grid.Height + cell.Y] == search;
}

bool MatchFinder::Visit(const Cell& cell)
{
    if (IsVisited(cell)) return false;
    visited[cell.X * grid.Height + cell.Y] = search;
    return true;
}

template <class Joins>
void MatchFinder::Fill(MatchGroup& group, Cell& from, const Joins& joins)
{
    for (Cell* cell : from.GetCachedNeigbours(false)) {
        // Cells are marked even when they may not join, so each is examined once in a search. That
        // suits a search for a single group; `FillForHints` has to be more careful.
        if (!Visit(*cell) || !cell->CurrentItem() || cell->HasCellItem() || !joins(*cell->CurrentItem())) continue;
        group.AllCells.push_back(cell);
        Fill(group, *cell, joins);
    }
}

MatchGroup MatchFinder::GetSingleMatch(Cell& cell)
{
    MatchGroup group;
    group.Init(cell);
    Item* start = cell.CurrentItem();
    // If the tapped cell fails here, the group stays empty and `Summarize` gives it size 0, so it
    // cannot explode.
    if (cell.Exists && start && start->CanBeMatchable() && !cell.HasCellItem() && !start->IsFalling) {
        ++search;
        Visit(cell);
        group.AllCells.push_back(&cell);
        MatchType color = start->GetMatchType();
        Fill(group, cell, [color](const Item& item) {
            return item.CanBeMatchable() && item.GetMatchType() == color && !item.IsFalling;
        });
    }
    group.Summarize();
    return group;
}

MatchGroup MatchFinder::GetComboMatch(Cell& cell)
{
    MatchGroup group;
    group.Init(cell);
    Item* start = cell.CurrentItem();
    if (cell.Exists && start && start->IsSpecialItem() && !cell.HasCellItem()) {
        ++search;
        Visit(cell);
        group.AllCells.push_back(&cell);
        // Specials join whatever their `MatchType` is, and falling ones are not left out.
        Fill(group, cell, [](const Item& item) { return item.IsSpecialItem(); });
    }
    group.Summarize();
    return group;
}

MatchFinder::Look MatchFinder::LookOf(const Cell& cell)
{
    Look look;
    look.hasCellItem = cell.HasCellItem();
    if (const Item* item = cell.CurrentItem()) {
        look.item = item;
        look.type = item->GetItemType();
        look.color = item->GetMatchType();
        look.matches = item->CanBeMatchable() || JoinsCombos(*item);
        look.isFalling = item->IsFalling;
        look.isNew = item->FilledNewly;
    }
    return look;
}

bool MatchFinder::HasChanged()
{
    const auto& cells = grid.WalkOnExistings();
    bool changed = looks.size() != cells.size();
    looks.resize(cells.size());
    // Runs through all cells even after a difference is found, because every stored look must be
    // up to date for the next comparison.
    for (std::size_t i = 0; i < cells.size(); ++i)
        if (Look look = LookOf(*cells[i]); !(look == looks[i])) {
            looks[i] = look;
            changed = true;
        }
    return changed;
}

void MatchFinder::PopulateAllMatches(std::vector<MatchGroup>& list)
{
    // `HasChanged` stands first so that the looks are refreshed on each call. The list is known by
    // its address alone: a caller that alters its groups but leaves it filled gets them back as
    // they are.
    if (!HasChanged() && grouped == &list && !list.empty()) return;
    grouped = &list;
    ++search;
    std::size_t count = 0;
    for (Cell* cell : grid.WalkOnExistings()) {
        if (!Visit(*cell)) continue;
        if (count == list.size()) list.emplace_back();
        // Old groups are overwritten in place to reuse their memory; the surplus is cut off after
        // the loop.
        MatchGroup& group = list[count++];
        group.Init(*cell);
        group.AllCells.push_back(cell);
        Item* item = cell->CurrentItem();
        if (item && !cell->HasCellItem() && (item->CanBeMatchable() || JoinsCombos(*item)))
            FillForHints(group, cell->GetCachedNeigbours(false), item->GetMatchType());
        group.Summarize();
    }
    list.resize(count);
}

void MatchFinder::FillForHints(MatchGroup& group, const std::vector<Cell*>& roots, MatchType color)
{
    for (Cell* cell : roots) {
        if (IsVisited(*cell)) continue;
        Item* item = cell->CurrentItem();
        if (!item || cell->HasCellItem() || !(item->CanBeMatchable() || JoinsCombos(*item))) {
            // A cell that cannot match is marked and left out, so it is in no group if a
            // neighbour's fill reaches it before the outer loop does, and otherwise forms a group
            // of one.
            Visit(*cell);
            continue;
        }
        // Left unmarked on purpose: marking it would keep the outer loop from starting that group.
        if (item->GetMatchType() != color) continue;  // it belongs to a group of its own colour
        Visit(*cell);
        group.AllCells.push_back(cell);
        FillForHints(group, cell->GetCachedNeigbours(false), color);
    }
}

}  // namespace game
