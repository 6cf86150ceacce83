#include "tools/playtest/Foresight.h"

#include <algorithm>
#include <cstdlib>

#include "game/board/controllers/CollectorItemsController.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/items/specials/DiscoBallItem.h"
#include "game/items/specials/HorizontalRocketItem.h"

namespace playtest {

using namespace game;

namespace {

// Measured in cubes that leave the board, and found by playing. `Way` is a step down for a toy above; `Special` and
// `Combo` are what a blast is worth wherever it hits.
constexpr float Hit = 5, Way = 6, Special = 3, Combo = 20;

const ItemKind& KindOf(const Item& item)
{
    const ItemKind* kind = ItemResourcesManager::GetKind(item.GetItemType());
    return kind ? *kind : ItemKind::Plain;
}

/// Whether the tapped special items of the group clear that cell.
bool Reaches(const MatchGroup& group, const Cell& cell)
{
    const Cell& from = *group.ClickedCell;
    const Item& special = *from.CurrentItem();
    int across = std::abs(cell.X - from.X), along = std::abs(cell.Y - from.Y);
    switch (group.CanGenerateCombo ? group.ComboType : special.GetItemType()) {
        case ItemType::Rocket:
            return dynamic_cast<const VerticalRocketItem*>(&special) ? across == 0 : along == 0;
        case ItemType::Bomb:
            return across <= 1 && along <= 1;
        case ItemType::DiscoBall: {
            const Item* item = cell.CurrentItem();
            return &cell == &from ||
                   (item && item->GetMatchType() == static_cast<const DiscoBallItem&>(special).EffectiveItemType);
        }
        case ItemType::DoubleRocket:
            return across == 0 || along == 0;
        case ItemType::RocketAndBomb:
            return across <= 1 || along <= 1;
        case ItemType::DoubleBomb:
            return across <= 3 && along <= 3;
        default:
            return true;
    }
}

}  // namespace

Foresight::Foresight(Level& level) : level(level), highestToy(std::size_t(level.CurrentGrid->Width), -1)
{
    for (const Goal& goal : level.Goals)
        wanted[std::size_t(goal.Type)] |= goal.Count > 0;
    for (Cell* cell : level.CurrentGrid->WalkOnExistings())
        if (Item* item = cell->CurrentItem(); item && HasToComeDown(*item)) highestToy[std::size_t(cell->X)] = cell->Y;
}

bool Foresight::ServesGoal(const Item& item) const
{
    ItemType type = item.GetItemType();
    if (IsWanted(IsCube(type) ? type : KindOf(item).ServedGoal()) && item.GetLayerCount() > 0) return true;
    const Item* inside = item.GetSubItem();
    return inside && ServesGoal(*inside);
}

bool Foresight::HasToComeDown(const Item& item) const
{
    return KindOf(item).Traits.Falls && !item.CanBeExplodedBySpecialItem() && ServesGoal(item);
}

float Foresight::WorthOfHit(const Cell& cell) const
{
    const Item* item = cell.HasCellItem() ? cell.CellItem() : cell.CurrentItem();
    return (ServesGoal(*item) ? Hit : 0) + WorthOfWay(cell);
}

float Foresight::WorthOfCube(const Cell& cell) const
{
    const Item& cube = *cell.CurrentItem();
    float worth = WorthOfWay(cell);
    if (cell.HasBubble && IsWanted(ItemType::Bubble)) worth += Hit;
    bool isOfUse =
        IsWanted(cube.GetItemType()) || CollectorItemsController::Instance().CanBeCollected(cube.GetMatchType());
    return worth + (isOfUse ? 1 : 0);
}

float Foresight::WorthOfWay(const Cell& cell) const
{
    return cell.Y < highestToy[std::size_t(cell.X)] ? Way : 0;
}

float Foresight::WorthOfNeighbours(const MatchGroup& group) const
{
    std::vector<const Cell*> hit;
    float worth = 0;
    for (const Cell* cell : group.AllCells)
        for (const Cell* neighbour : cell->GetCachedNeigbours(false)) {
            const Item* item = neighbour->HasCellItem() ? neighbour->CellItem() : neighbour->CurrentItem();
            if (!item || !item->CanExplodeDueToExplodeInNeigbour(group.MatchType) ||
                std::ranges::find(hit, neighbour) != hit.end())
                continue;
            hit.push_back(neighbour);
            worth += WorthOfHit(*neighbour);
        }
    return worth;
}

float Foresight::WorthOfBlast(const MatchGroup& group) const
{
    float worth = group.CanGenerateCombo ? Combo : Special;
    for (const Cell* cell : level.CurrentGrid->WalkOnExistings()) {
        const Item* item = cell->CurrentItem();
        if (!item || group.Contains(cell) || !Reaches(group, *cell)) continue;
        if (IsCube(item->GetItemType()) && !cell->HasCellItem())
            worth += WorthOfCube(*cell);
        else if (cell->HasCellItem() || item->CanBeExplodedBySpecialItem())
            worth += WorthOfHit(*cell);
    }
    return worth;
}

float Foresight::WorthOf(const MatchGroup& group) const
{
    if (group.ClickedCell->CurrentItem()->IsSpecialItem()) return WorthOfBlast(group);
    float worth = WorthOfNeighbours(group) + float(group.Size);
    for (const Cell* cell : group.AllCells)
        worth += WorthOfCube(*cell);
    return worth;
}

}  // namespace playtest
