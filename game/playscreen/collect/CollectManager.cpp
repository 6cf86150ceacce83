#include "game/playscreen/collect/CollectManager.h"

#include <algorithm>

#include "game/playscreen/collect/CollectAnimation.h"

namespace game {

CollectData::CollectData(const std::vector<Ref<CollectAnimation>>& flights, Vec3 target)
{
    minYForXs.fill(10);
    Cell *left = nullptr, *right = nullptr;
    for (const auto& flight : flights) {
        Cell* cell = flight ? flight->ReferencedCell.Get() : nullptr;
        if (!cell) continue;
        if (cell->X < MinX) {
            MinX = cell->X;
            left = cell;
        }
        if (cell->X > MaxX) {
            MaxX = cell->X;
            right = cell;
        }
        minYForXs[cell->X] = std::min(minYForXs[cell->X], cell->Y);
    }
    if (left)
        StartFromLeft =
            (left->GetFrozenPosition() - target).Length() <= (right->GetFrozenPosition() - target).Length();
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
        std::erase_if(flights, [](const auto& flight) { return !flight; });
        if (flights.empty()) continue;
        CollectData batch(flights, flights.front()->TargetPosition);
        for (auto& flight : flights)
            flight->InsertDelays(batch);
        flights.clear();
    }
}

}  // namespace game
