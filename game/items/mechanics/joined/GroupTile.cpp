/*
 * Finds the tiles of a type that touch each other, hands them one shared member list and has each
 * draw its part of the common outline. Tiles compare that list's pointer to tell whether they
 * belong together. The cell noted while linking serves as the starting point for looking at
 * neighbours, so no outline can be drawn before.
 */
#include "game/items/mechanics/joined/GroupTile.h"

#include <algorithm>

namespace game {

namespace {

/// Of the kind, in the cell or below the wall there.
GroupTile* TileIn(const Cell& cell, ItemType type)
{
    return dynamic_cast<GroupTile*>(cell.FindItem(type));
}

}  // namespace

// The visited check comes before belongs, so a cell already taken is not tested again. Cells
// beyond the edge may come as null and end that branch.
std::vector<Cell*> FindConnected(Cell& start, const std::function<bool(const Cell&)>& belongs)
{
    std::vector<Cell*> found;
    auto follow = [&](auto& self, Cell* cell) -> void {
        if (!cell || !cell->Exists || std::ranges::find(found, cell) != found.end() || !belongs(*cell)) return;
        found.push_back(cell);
        for (Direction way : {Direction::Left, Direction::Right, Direction::Up, Direction::Down})
            self(self, cell->CurrentGrid->GetCellWithDirection(cell, way));
    };
    follow(follow, &start);
    return found;
}

void GroupTile::AfterPoolInit()
{
    SpriteBasedItem::AfterPoolInit();
    // Clearing this lets OnBoardBuilt link the tile afresh when it is reused.
    members = nullptr;
    place = nullptr;
}

void GroupTile::OnBoardBuilt(Cell& start)
{
    // Already linked through an earlier tile of the group; searching again would replace the
    // shared list.
    if (members) return;
    auto group = std::make_shared<std::vector<LifeRef<GroupTile>>>();
    ItemType type = GetItemType();
    for (Cell* cell : FindConnected(start, [type](const Cell& cell) { return TileIn(cell, type) != nullptr; })) {
        GroupTile* tile = TileIn(*cell, type);
        tile->members = group;
        tile->place = cell;
        group->push_back(*tile);
    }
    // Waits until the whole group is linked, since neighbours without the list would count as
    // outsiders.
    for (auto& tile : *group)
        tile->ShowOutline();
}

void GroupTile::UpdateView()
{
    if (members) ShowOutline();
}

bool GroupTile::IsTogetherWith(const Cell* cell) const
{
    GroupTile* other = cell && cell->Exists ? TileIn(*cell, GetItemType()) : nullptr;
    // Compares the pointers, not the contents: same type alone is not enough.
    return other && other->members == members;
}

void GroupTile::ShowOutline()
{
    // The outline asks back for each direction it needs, and the answer is measured from place.
    Outline.Show(Kind->Resources.Sprites[0], [this](Direction way) {
        return IsTogetherWith(place->CurrentGrid->GetCellWithDirection(place.Get(), way));
    });
}

void GroupTile::ChangeSorting(Sorting sorting)
{
    Outline.ChangeSorting(sorting);
    // The tile's own picture is optional; the outline is sorted either way.
    if (CurrentSpriteRenderer) sorting.ApplyTo(*CurrentSpriteRenderer, 30);
}

}  // namespace game
