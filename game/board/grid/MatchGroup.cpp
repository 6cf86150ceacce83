/*
 * Sums up a set of cells that a search has collected: its score, whether it explodes, and which
 * special item or combo it makes. `Init` comes first, then the search fills `AllCells`, then
 * `Summarize` runs once.
 */
#include "game/board/grid/MatchGroup.h"

#include <algorithm>

#include "game/core/logging/LogFormat.h"
#include "game/items/base/Item.h"

namespace game {

void MatchGroup::Clear()
{
    // The vector is moved aside so that the reset does not free its memory, and is put back empty.
    std::vector<Cell*> cells = std::move(AllCells);
    cells.clear();
    *this = MatchGroup();
    AllCells = std::move(cells);
}

void MatchGroup::Init(Cell& cell)
{
    Clear();
    ClickedCell = &cell;
    if (cell.CurrentItem()) MatchType = cell.CurrentItem()->GetMatchType();
}

// Score and falling flag are added to what is there, so a second call without `Init` would count
// the items twice.
void MatchGroup::Summarize()
{
    int rockets = 0, bombs = 0, discoBalls = 0;
    for (Cell* cell : AllCells) {
        Item* item = cell->CurrentItem();
        if (!item) continue;
        AtLeastOneFalling |= item->IsFalling || item->FilledNewly;
        Score += item->GetScore();
        ItemType type = item->GetItemType();
        rockets += type == ItemType::Rocket;
        bombs += type == ItemType::Bomb;
        discoBalls += type == ItemType::DiscoBall;
    }
    Size = int(AllCells.size());
    CanMatchExplode = Size > 1;
    CanGenerateSpecialItem = Size > 4;
    if (Size >= 4) SpecialItemType = Size <= 6 ? ItemType::Rocket : Size <= 8 ? ItemType::Bomb : ItemType::DiscoBall;
    CanGenerateCombo = rockets + bombs + discoBalls > 1;
    if (!CanGenerateCombo) return;
    // The strongest pair decides and the rest is ignored: one disco ball, two bombs and three
    // rockets make `DiscoBallAndBomb`.
    ComboType = discoBalls >= 2            ? ItemType::DoubleDiscoBall
                : discoBalls == 1 && bombs ? ItemType::DiscoBallAndBomb
                : discoBalls == 1          ? ItemType::DiscoBallAndRocket
                : bombs >= 2               ? ItemType::DoubleBomb
                : bombs == 1               ? ItemType::RocketAndBomb
                                           : ItemType::DoubleRocket;
}

// Cells are in the order found, so a tapped disco ball comes before the others.
Item* MatchGroup::GetFirstDiscoBall() const
{
    for (Cell* cell : AllCells)
        if (Item* item = cell->CurrentItem(); item && item->GetItemType() == ItemType::DiscoBall) return item;
    return nullptr;
}

bool MatchGroup::Contains(const Cell* cell) const
{
    return std::find(AllCells.begin(), AllCells.end(), cell) != AllCells.end();
}

std::string MatchGroup::ToString() const
{
    return Format("[MatchGroup: ClickedCell={0}, Size={1}, MatchType={2}, CanExplode={3}]",
                  ClickedCell ? ClickedCell->ToString() : "", Size, int(MatchType), CanMatchExplode);
}

}  // namespace game
