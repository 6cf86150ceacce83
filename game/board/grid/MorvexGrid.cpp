#include "game/board/grid/MorvexGrid.h"

#include "game/board/grid/MatchFinder.h"
#include "game/board/level/Level.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"

namespace game {

MorvexGrid::MorvexGrid(std::vector<Cell*> cells, int width, int height)
    : Width(width), Height(height), cells(std::move(cells))
{
    LogManager::Debug(LogTags::Grid, "Grid is ready w{0}xh{1}", Width, Height);
    for (Cell* cell : this->cells) {
        cell->CurrentGrid = this;
        if (cell->Exists) existing.push_back(cell);
    }
    matchFinder = std::make_unique<MatchFinder>(*this);
}

MorvexGrid::~MorvexGrid() = default;

Cell* MorvexGrid::At(int x, int y) const
{
    return x >= 0 && y >= 0 && x < Width && y < Height ? cells[x * Height + y] : nullptr;
}

Cell* MorvexGrid::GetCellWithDirection(const Cell* source, Direction direction) const
{
    static constexpr struct {
        int x, y;
    } Steps[] = {{0, 0}, {0, 1}, {0, -1}, {-1, 1}, {-1, 0}, {-1, -1}, {1, 1}, {1, 0}, {1, -1}};
    if (!source || direction < Direction::Up || direction > Direction::RightDown) return nullptr;
    auto step = Steps[int(direction)];
    return At(source->X + step.x, source->Y + step.y);
}

Cell* MorvexGrid::CellOf(const Collider* collider) const
{
    Cell* cell = collider ? collider->GetObject().Get<Cell>() : nullptr;
    return cell && cell->Exists && cell->CurrentGrid == this ? cell : nullptr;
}

MatchGroup MorvexGrid::GetMatch(Cell* cell) const
{
    if (!cell || !cell->CurrentItem()) return {};
    return cell->CurrentItem()->IsSpecialItem() ? matchFinder->GetComboMatch(*cell)
                                                : matchFinder->GetSingleMatch(*cell);
}

void MorvexGrid::PopulateAllMatchesIntoList(std::vector<MatchGroup>& list) const
{
    matchFinder->PopulateAllMatches(list);
}

void MorvexGrid::DisableHighlights()
{
    for (Cell* cell : existing)
        if (Item* item = cell->CurrentItem(); item && item->CanShowCurrentlyUnderTap()) item->HideCurrentlyUnderTap();
}

}  // namespace game
