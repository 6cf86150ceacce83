/*
 * Hands out free cells for bubbles from a shuffled list that the first request of a frame rebuilds
 * and the following requests use up.
 */
#include "game/board/controllers/BubbleController.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/items/base/Item.h"

namespace game {

void BubbleController::KeepAvailableCells(std::vector<Cell*>& cells)
{
    std::erase_if(cells, [](Cell* cell) {
        return !cell || !cell->Exists || cell->HasCellItem() || cell->HasBubble || cell->ReservedForBubble ||
               (cell->CurrentItem() && !cell->CurrentItem()->CanBeInsideBubble());
    });
}

Cell* BubbleController::GetRandomCell()
{
    if (!grid) return nullptr;
    if (latestFrame != Clock::Frame()) {
        latestFrame = Clock::Frame();
        available = grid->WalkOnExistings();
        KeepAvailableCells(available);
        Random::Shuffle(available);
    }
    if (available.empty()) return nullptr;
    // A cell leaves the list as it is given, so two requests in one frame cannot get the same one.
    Cell* cell = available.back();
    available.pop_back();
    return cell;
}

void BubbleController::TrySleepGenerators()
{
    // A reference whose item is gone casts to null and is skipped.
    for (const Ref<Item>& item : generators)
        if (auto* generator = dynamic_cast<ISleepingGenerator*>(item.Get())) generator->Sleep();
}

}  // namespace game
