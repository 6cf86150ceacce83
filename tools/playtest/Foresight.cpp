/*
 * Estimates what a tap is worth without playing it, by adding up cubes, hits on goal pieces and
 * cells cleared beneath toys. The constructor reads the board once into the wanted goals, the
 * highest toy of each column and a worth for each cell; BestTap then combines a group's own effect
 * with that of a blast. The tables aren't refreshed, so a Foresight holds only for the board as it
 * was at the start.
 */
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
// `Combo` are what a blast is worth wherever it hits, `Later` is the part of a new special item's blast that counts
// now.
constexpr float Hit = 5.5f, Way = 7, Special = 3, Combo = 24, Later = 0.33f;

const ItemKind& KindOf(const Item& item)
{
    const ItemKind* kind = ItemResourcesManager::GetKind(item.GetItemType());
    return kind ? *kind : ItemKind::Plain;
}

}  // namespace

// For a combo the type is enough, as Reaches looks at direction and colour just for single rockets
// and disco balls.
Foresight::Blast Foresight::BlastOf(const MatchGroup& group)
{
    if (group.CanGenerateCombo) return {group.ComboType};
    const Item& special = *group.ClickedCell->CurrentItem();
    Blast blast{special.GetItemType(), dynamic_cast<const VerticalRocketItem*>(&special) != nullptr};
    if (auto* disco = dynamic_cast<const DiscoBallItem*>(&special)) blast.Color = disco->EffectiveItemType;
    return blast;
}

// From column 4, row 4, the cell in column 5, row 7 is 1 across and 3 along: a bomb and a double
// rocket miss it, a rocket with a bomb and a double bomb reach it. Types not listed hit the whole
// board.
bool Foresight::Blast::Reaches(const Cell& cell, const Cell& from) const
{
    const int across = std::abs(cell.X - from.X), along = std::abs(cell.Y - from.Y);
    switch (Type) {
        case ItemType::Rocket:
            return (IsVertical ? across : along) == 0;
        case ItemType::Bomb:
            return across <= 1 && along <= 1;
        case ItemType::DiscoBall:
            return cell.CurrentItem() && cell.CurrentItem()->GetMatchType() == Color;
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

// The order matters: HasToComeDown needs the goals, and the worth of a cell needs both the goals
// and the highest toys.
Foresight::Foresight(Level& level) : level(level), highestToy(std::size_t(level.CurrentGrid->Width), -1)
{
    for (const Goal& goal : level.Goals)
        wanted[std::size_t(goal.Type)] |= goal.Count > 0;
    const MorvexGrid& grid = *level.CurrentGrid;
    // The last toy met in a column stays, so this counts on the walk going upwards. Where there is
    // none, -1 remains, and no cell lies below that.
    for (const Cell* cell : grid.WalkOnExistings())
        if (Item* item = cell->CurrentItem(); item && HasToComeDown(*item)) highestToy[std::size_t(cell->X)] = cell->Y;
    // Missing cells get an entry too, because WorthOfBlast looks a cell up at X * Height + Y: with
    // a height of 9, column 2 and row 3 make entry 21. The walk has to go column by column for
    // that.
    for (const Cell* cell : grid.WalkOnAll()) {
        const Item* item = cell->Exists ? cell->CurrentItem() : nullptr;
        bool isHit = cell->HasCellItem() || (item && item->CanBeExplodedBySpecialItem());
        worthOfHits.push_back(!isHit                                                ? 0
                              : !cell->HasCellItem() && IsCube(item->GetItemType()) ? WorthOfCube(*cell)
                                                                                    : WorthOfHit(*cell));
    }
}

// A piece without layers doesn't count itself, but what is inside it still may, at any depth.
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

// The cell must hold something, which both callers check first; a cell item goes before the item.
// A goal piece below a toy gets 5.5 + 7 = 12.5.
float Foresight::WorthOfHit(const Cell& cell) const
{
    const Item* item = cell.HasCellItem() ? cell.CellItem() : cell.CurrentItem();
    return (ServesGoal(*item) ? Hit : 0) + WorthOfWay(cell);
}

// A wanted cube in a wanted bubble below a toy gets 7 + 5.5 + 1 = 13.5.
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
    // A neighbour may touch several cubes of the group, but its worth must be added once.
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

float Foresight::WorthOfBlast(const Blast& blast, const Cell& from) const
{
    const MorvexGrid& grid = *level.CurrentGrid;
    float worth = 0;
    for (const Cell* cell : grid.WalkOnExistings())
        if (cell != &from && blast.Reaches(*cell, from))
            worth += worthOfHits[std::size_t(cell->X * grid.Height + cell->Y)];
    return worth;
}

// If the standing rocket is worth 12 and the lying one 4, this gives 8, of which BestTap counts
// 0.33, or 2.64.
float Foresight::WorthOfNewSpecial(const MatchGroup& group, const Cell& at) const
{
    if (group.SpecialItemType == ItemType::Rocket)  // it lies or stands by chance
        return (WorthOfBlast({ItemType::Rocket, true}, at) + WorthOfBlast({ItemType::Rocket, false}, at)) / 2;
    return WorthOfBlast({group.SpecialItemType, false, group.MatchType}, at);
}

Foresight::Tap Foresight::BestTap(const MatchGroup& group) const
{
    const bool isSpecial = group.ClickedCell->CurrentItem()->IsSpecialItem();
    float worth = isSpecial ? group.CanGenerateCombo ? Combo : Special : WorthOfNeighbours(group) + float(group.Size);
    if (!isSpecial)
        for (const Cell* cell : group.AllCells)
            worth += WorthOfCube(*cell);
    // Where no blast is involved, each cell of the group is worth the same, so the clicked one
    // will do.
    if (!isSpecial && !group.CanGenerateSpecialItem) return {group.ClickedCell, worth};
    Tap best;
    for (Cell* cell : group.AllCells) {
        float ofBlast = isSpecial ? WorthOfBlast(BlastOf(group), *cell) : Later * WorthOfNewSpecial(group, *cell);
        // The first cell is taken whatever its worth; among equals the earlier one stays.
        if (!best.At || worth + ofBlast > best.Worth) best = {cell, worth + ofBlast};
    }
    return best;
}

}  // namespace playtest
