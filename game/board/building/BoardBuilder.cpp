/*
 * Turns the parsed level file into rules and a playable grid, in a fixed chain of steps where each
 * one leaves in the level what a later one reads. The spawn groups come first, because describing
 * a tile may draw a random piece from them, both for the refill rows and for the cells. Then the
 * cells are made, linked down their columns and filled, and the topmost ones are told which groups
 * feed them. Creating a match is a separate call for after the build, as it exchanges a piece that
 * already lies on the grid.
 */
#include "game/board/building/BoardBuilder.h"

#include <algorithm>

#include "game/board/building/ItemFactory.h"
#include "game/board/controllers/BubbleController.h"
#include "game/board/controllers/ItemGeneratorController.h"
#include "game/board/falls/ItemGroup.h"
#include "game/board/look/BorderBuilder.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/board/look/ColumnEdge.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"
#include "game/levelfile/tiles/TiledToGroupId.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace game {

namespace {

const Template CellTemplate("Cell", [](Object& object) {
    object.SetTag("Cell");
    auto& cell = object.Add<Cell>();
    cell.TouchCollider = object.Add<Collider>(Vec2{1, 1});
});

}  // namespace

// The order matters: Describe looks groups up, so CreateItemGroups goes before ReadRefillRows and
// FillCells. CreateCells makes the grid that the later steps walk, and BindRefillCells needs the
// IsFilling marks that LinkCells sets. The controllers and builders get the grid last, when its
// items stand.
void BoardBuilder::Build()
{
    CreateItemGroups();
    level.ParsePotionData(data.PotionColorData, data.GroupList);
    ReadRefillRows();
    CreateCells();
    LinkCells();
    CreateGoals();  // before the items: each looks whether its goal is covered
    FillCells();
    BindRefillCells();
    BubbleController::Instance().SetGrid(level.CurrentGrid.get());
    ItemGeneratorController::Instance().SetGrid(level.CurrentGrid.get());
    BorderBuilder::Build(*level.CurrentGrid);
    ColumnEdge::Build(*level.CurrentGrid);
}

void BoardBuilder::CreateItemGroups()
{
    for (const GroupMetaData& group : data.GroupList) {
        GroupId id = TiledToGroupId::AsGroupId(group.Name);
        level.CurrentItemGroups[id] = std::make_unique<ItemGroup>(group, id);
    }
}

// A tile that names no group, or a group that this level does not list, keeps its own id and is
// returned with GroupId::None. A group tile is drawn anew on each call, so two calls for one cell
// may give different pieces.
ItemDescription BoardBuilder::Describe(const CellMetaData& cell) const
{
    auto tile = TiledEditorId(cell.TiledObject.Id);
    GroupId id = TiledToGroupId::AsGroupId(tile);
    auto group = level.CurrentItemGroups.find(id);
    if (id != GroupId::None && group != level.CurrentItemGroups.end())
        tile = group->second->GetRandomTiledId();
    else
        id = GroupId::None;
    return {TiledToItemType::AsItemType(tile), tile, std::make_shared<ItemProperties>(cell.TiledObject.Properties), id};
}

void BoardBuilder::ReadRefillRows()
{
    if (!data.HasRefillRows()) return;
    level.IsPredefinedLevel = true;
    // The row at index BoardHeight() belongs neither to the board nor to the refill. With a board
    // height of 9 and a file height of 12, rows 10 and 11 are read and row 9 is passed over. Empty
    // tiles are left out, so a column's list has no gaps and begins with its lowest row.
    for (int x = 0; x < data.Width; ++x)
        for (int y = data.BoardHeight() + 1; y < data.Height; ++y)
            if (ItemDescription item = Describe(data.CellAt(x, y)); item.ItemType != ItemType::None)
                level.PreDefinedFills[x].push_back(item);
}

void BoardBuilder::CreateCells()
{
    int width = data.Width, height = data.BoardHeight();
    // Centres the board on the container's parent: with a width of 9 the offset is -4, and the
    // cells run from -4 to 4.
    cellContainer.SetLocalPosition({0.5f - float(width) / 2, 0.5f - float(height) / 2});
    std::vector<Cell*> cells;
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y) {
            Cell& cell = CellTemplate.Instantiate<Cell>(&cellContainer, {float(x), float(y)});
            cell.GetObject().SetName(Format("Cell_X{0}_Y{1}", x, y));
            cell.X = x;
            cell.Y = y;
            // A hole in the board still gets a cell, which keeps the grid rectangular; it is only
            // marked as not existing and its collider is switched off. The cells are pushed column
            // by column, so cell (x, y) has the index x * height + y.
            cell.Exists = data.CellAt(x, y).TiledObject.Id != 0;
            cell.TouchCollider->SetEnabled(cell.Exists);
            // Must follow the placing of the cell and its container, since items are later put at
            // this frozen position.
            cell.FreezePosition();
            cells.push_back(&cell);
        }
    level.CurrentGrid = std::make_unique<MorvexGrid>(std::move(cells), width, height);
    level.CurrentGrid->CurrentLevel = &level;
}

// Climbs each column and remembers the last existing cell. In a column whose only hole is at y =
// 3, cell 4 gets cell 2 as its FirstExistingBottomCell but no JustBelowCell, cell 0 is the floor,
// and the highest existing cell is the one that fills.
void BoardBuilder::LinkCells()
{
    MorvexGrid& grid = *level.CurrentGrid;
    for (int x = 0; x < grid.Width; ++x) {
        Cell *below = nullptr, *top = nullptr;
        for (int y = 0; y < grid.Height; ++y) {
            Cell* cell = grid.At(x, y);
            if (!cell->Exists) continue;
            cell->FirstExistingBottomCell = below;
            cell->IsFloor = !below;
            // Direct neighbours are linked both ways only when no hole lies between them.
            if (below && below->Y == y - 1) {
                cell->JustBelowCell = below;
                below->JustAboveCell = cell;
            }
            below = top = cell;
        }
        if (top) top->IsFilling = true;
    }
}

void BoardBuilder::FillCells()
{
    MorvexGrid& grid = *level.CurrentGrid;
    for (Cell* cell : grid.WalkOnExistings()) {
        const CellMetaData& file = data.CellAt(cell->X, cell->Y);
        if (file.BubbleCount > 0) cell->AddBubble(false);
        if (file.CellItemId > 0) cell->AddCellItem(TiledEditorId(file.CellItemId));
        ItemDescription description = Describe(file);
        // A wall can stand over an empty tile. There is no item for the factory to wrap then, so
        // the wall itself becomes the cell's item.
        bool isWall = description.ItemType == ItemType::None && description.Properties->WallGroup;
        if (isWall) description.ItemType = ItemType::Wall;
        if (description.ItemType == ItemType::None) continue;
        Item* item = ItemFactory::CreateItem(description);
        // The factory found nothing to make for this type; the cell stays empty and the build goes
        // on.
        if (!item) continue;
        cell->SetCurrentItem(item);
        item->GetObject().SetPosition(cell->GetFrozenPosition());
    }
    // A second pass, so that every item is in its cell before the first one is told that the board
    // is built.
    for (Cell* cell : grid.WalkOnExistings()) {
        cell->OnCellGridChange(grid);
        if (Item* item = cell->CurrentItem()) item->OnBoardBuilt(*cell);
        CanCastShadowComponent::CastShadowIfPossible(*cell);
    }
}

void BoardBuilder::CreateGoals()
{
    for (const GoalMetaData& goal : data.GoalList)
        AddGoal({goal.Name, goal.Count});
    // Runs after the file's goals are in, so that a bubble goal from the file is not added twice.
    // The one added here starts with a count of 0.
    if (level.GetGoalFromItemType(ItemType::Soap) && !level.GetGoalFromItemType(ItemType::Bubble))
        AddGoal({"bubblegoal", 0});
}

void BoardBuilder::AddGoal(const Goal& goal)
{
    if (goal.Type == ItemType::None) return;
    LogManager::Debug(LogTags::LevelBuilder, "Goal Added: Type{0} Count:{1}", NameOf(goal.Type), goal.Count);
    // Keeps the list sorted while it grows: a goal of order 2 put into orders 1, 2, 3 lands behind
    // the existing 2.
    level.Goals.insert(std::ranges::upper_bound(level.Goals, goal.Order, {}, &Goal::Order), goal);
}

void BoardBuilder::BindRefillCells()
{
    if (level.CurrentItemGroups.empty()) {
        LogManager::Error(LogTags::LevelBuilder, "Cannot update fill layers!");
        return;
    }
    for (auto& [id, group] : level.CurrentItemGroups) {
        if (!group->UseForDrop) continue;
        level.HasIntervalGroups |= group->IsIntervalGroup();
        for (Cell* cell : level.CurrentGrid->WalkOnExistings()) {
            const auto& columns = group->DropPosList;
            // An empty list means that the group feeds every column. With columns 2 and 5 listed,
            // only the top existing cells of those two are bound.
            bool feeds = columns.empty() || std::find(columns.begin(), columns.end(), cell->X) != columns.end();
            if (!cell->IsFilling || !feeds) continue;
            if (group->IsIntervalGroup())
                cell->AddIntervalGroupId(id);
            else
                cell->AddFillGroupId(id, group->Ratio);
        }
    }
}

// A group counts only if it can explode and its clicked cell holds an ordinary item. A board where
// nothing but special items could be tapped therefore reports no match.
bool BoardBuilder::AreThereAvailableMatches(const MorvexGrid& grid)
{
    std::vector<MatchGroup> groups;
    grid.PopulateAllMatchesIntoList(groups);
    return std::any_of(groups.begin(), groups.end(), [](const MatchGroup& group) {
        return group.CanMatchExplode && group.ClickedCell->CurrentItem() &&
               !group.ClickedCell->CurrentItem()->IsSpecialItem();
    });
}

void BoardBuilder::TryCreateAMatch()
{
    for (Cell* cell : level.CurrentGrid->WalkOnExistings()) {
        Item* item = cell->CurrentItem();
        if (!item || cell->HasCellItem() || !IsCube(item->GetItemType())) continue;
        GroupId group = TiledToGroupId::AsGroupId(TiledEditorId(data.CellAt(cell->X, cell->Y).TiledObject.Id));
        if (group == GroupId::None) continue;
        // Looking only right and up is enough to meet each adjoining pair once in the walk. The
        // first success ends the search; if no pair fits, the board stays as it was.
        if (TryToChangeGroupItem(group, item->GetItemType(), cell->X + 1, cell->Y) ||
            TryToChangeGroupItem(group, item->GetItemType(), cell->X, cell->Y + 1))
            return;
    }
}

// The tiles in the file decide, not the present pieces: both cells must have been drawn from the
// same group, so the new cube has a type which that group has given already.
bool BoardBuilder::TryToChangeGroupItem(GroupId group, ItemType type, int x, int y)
{
    Cell* cell = level.CurrentGrid->At(x, y);
    if (!cell || !cell->Exists || !cell->HasItem() || cell->HasCellItem() ||
        !IsCube(cell->CurrentItem()->GetItemType()) ||
        TiledToGroupId::AsGroupId(TiledEditorId(data.CellAt(x, y).TiledObject.Id)) != group)
        return false;
    if (dynamic_cast<IContainerItem*>(cell->CurrentItem())) return false;  // a wall or a cage stands over it
    cell->CurrentItem()->RemoveSelf();
    Item* item = ItemFactory::CreateItem(type);
    if (!item) return false;
    cell->SetCurrentItem(item);
    item->GetObject().SetPosition(cell->GetFrozenPosition());
    return true;
}

}  // namespace game
