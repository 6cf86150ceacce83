/*
 * Joins touching tiles of one type into a group and draws a common outline around it, built from
 * corner pictures per tile. Linking floods out from one cell and gives the tiles found the same
 * shared list. That shared pointer is the group's identity: two neighbours belong together when
 * they hold the same one. Outlines depend on it, so linking has to come first.
 */
#include "game/items/mechanics/GroupTile.h"

#include <algorithm>

#include "game/items/base/ItemParts.h"

namespace game {

namespace {

/// Of the kind, in the cell or below the wall there.
GroupTile* TileIn(const Cell& cell, ItemType type)
{
    // Walks down through the sub-items, so a tile covered by something else is found as well. Null
    // if the cell is empty or nothing in it has the type.
    Item* item = cell.HasItem() ? cell.CurrentItem() : nullptr;
    while (item && item->GetItemType() != type)
        item = item->GetSubItem();
    return dynamic_cast<GroupTile*>(item);
}

// Indexed by the value of CornerShape, so the order here must follow that enum.
constexpr std::string_view ShapeNames[] = {"outer", "across", "along", "inner", "middle"};

}  // namespace

// Depth first. The search in found stops the recursion from running in circles, and a cell is
// added before its neighbours are visited for the same reason. Empty if the start itself does not
// belong.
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
    // A tile reused from the pool must forget its old group, or OnBoardBuilt would take it for
    // linked and skip it.
    members = nullptr;
    place = nullptr;
}

void GroupTile::OnBoardBuilt()
{
    // The first tile of a group to get here links the others too, which then find their members
    // set.
    if (!members && CurrentCell()) Link(*CurrentCell());
}

void GroupTile::Link(Cell& start)
{
    auto group = std::make_shared<std::vector<LifeRef<GroupTile>>>();
    ItemType type = GetItemType();
    for (Cell* cell : FindConnected(start, [type](const Cell& cell) { return TileIn(cell, type) != nullptr; })) {
        GroupTile* tile = TileIn(*cell, type);
        tile->members = group;
        // Taken from the search rather than from the tile, so it also holds for a tile found
        // beneath another item.
        tile->place = cell;
        group->push_back(*tile);
    }
    // A second pass, because an outline compares the members of neighbours: drawn in the loop
    // above, a tile would see those not yet linked as strangers.
    for (auto& tile : *group)
        tile->ShowOutline();
}

void GroupTile::UpdateView()
{
    // Before linking there is no place either, and ShowOutline dereferences it.
    if (members) ShowOutline();
}

bool GroupTile::IsTogetherWith(const Cell* cell) const
{
    GroupTile* other = cell && cell->Exists ? TileIn(*cell, GetItemType()) : nullptr;
    return other && other->members == members;
}

void GroupTile::ShowOutline()
{
    const MorvexGrid& grid = *place->CurrentGrid;
    auto together = [&](Direction way) { return IsTogetherWith(grid.GetCellWithDirection(place.Get(), way)); };
    static constexpr struct {
        Direction across, along, diagonal;
    } Neighbours[] = {{Direction::Left, Direction::Up, Direction::LeftUp},
                      {Direction::Right, Direction::Up, Direction::RightUp},
                      {Direction::Right, Direction::Down, Direction::RightDown},
                      {Direction::Left, Direction::Down, Direction::LeftDown}};
    // With a member only to the right, the left corners become outer_up and outer_down, the right
    // ones across_up and across_down. The diagonal matters only when both sides are joined: it
    // tells a filled middle from an inner bend.
    for (std::size_t i = 0; i < Corners.size(); ++i) {
        bool across = together(Neighbours[i].across), along = together(Neighbours[i].along);
        CornerShape shape = across && along
                                ? together(Neighbours[i].diagonal) ? CornerShape::Middle : CornerShape::Inner
                            : across ? CornerShape::EdgeAcross
                            : along  ? CornerShape::EdgeAlong
                                     : CornerShape::Outer;
        std::string name(Kind->Resources.Sprites[0]);
        name.append("_").append(ShapeNames[int(shape)]).append(i < 2 ? "_up" : "_down");
        Corners[i]->sprite = PictureOf(name);
    }
}

void GroupTile::ChangeSorting(Sorting sorting)
{
    for (auto& corner : Corners)
        sorting.ApplyTo(*corner);
    if (CurrentSpriteRenderer) sorting.ApplyTo(*CurrentSpriteRenderer, 30);
}

void AddCorners(GroupTile& tile)
{
    // Same order as Neighbours in ShowOutline: the first two are the upper ones, which get the
    // "_up" pictures.
    static constexpr Vec3 Places[] = {{-0.25f, 0.25f}, {0.25f, 0.25f}, {0.25f, -0.25f}, {-0.25f, -0.25f}};
    for (std::size_t i = 0; i < tile.Corners.size(); ++i) {
        Object& corner = Object::Create("Corner", tile.RelativeContainer.Get());
        corner.SetLocalPosition(Places[i]);
        tile.Corners[i] = corner.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
        // The right-hand corners mirror the left-hand pictures, so a shape needs just an upper and
        // a lower one.
        tile.Corners[i]->flipX = i == 1 || i == 2;
    }
}

}  // namespace game
