/*
 * Groups the flights registered in a frame by panel goal and works out their delays together.
 * Register only stores a flight; LateUpdate builds one CollectData for each goal from the cells,
 * passes it to the flights and empties the list.
 */
#include "game/playscreen/collect/CollectManager.h"

#include <algorithm>

#include "game/playscreen/collect/CollectAnimation.h"

namespace game {

CollectData::CollectData(const std::vector<Cell*>& cells, Vec3 target)
{
    // Higher than the rows 0 to 9, so the first cell of a column replaces it. X is the index and
    // must be 0 to 8.
    minYForXs.fill(10);
    Cell *left = nullptr, *right = nullptr;
    for (Cell* cell : cells) {
        if (!cell) continue;
        if (cell->X < MinX) {
            MinX = cell->X;
            left = cell;
        }
        if (cell->X > MaxX) {
            MaxX = cell->X;
            right = cell;
        }
        MinY = std::min(MinY, cell->Y);
        minYForXs[cell->X] = std::min(minYForXs[cell->X], cell->Y);
    }
    // Both ends are set by the first cell that is not null, so testing one is enough. Equal
    // distances start from the left.
    if (left)
        StartFromLeft = (left->GetFrozenPosition() - target).Length() <= (right->GetFrozenPosition() - target).Length();
}

void CollectManager::Register(CollectAnimation& flight)
{
    collects[flight.TopPanelGoalId].push_back(flight);
    dirty = true;
}

void CollectManager::LateUpdate()
{
    if (!std::exchange(dirty, false)) return;
    for (auto& flights : collects) {
        // A flight may have gone between Register and here.
        std::erase_if(flights, [](const auto& flight) { return !flight; });
        if (flights.empty()) continue;
        std::vector<Cell*> cells;
        for (auto& flight : flights)
            cells.push_back(flight->ReferencedCell.Get());
        CollectData batch(cells, flights.front()->TargetPosition);
        for (auto& flight : flights)
            flight->InsertDelays(batch);
        flights.clear();
    }
}

}  // namespace game
