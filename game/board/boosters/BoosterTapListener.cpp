/*
 * Passes the cell under a finished tap to the booster manager; while a tutorial is set, only cells
 * it accepts get through, and it then advances.
 */
#include "game/board/boosters/BoosterTapListener.h"

#include "game/board/boosters/BoosterManager.h"

namespace game {

void BoosterTapListener::TouchEnded(Vec2 pixels)
{
    Cell* cell = GetTouchedCell(pixels);
    BoosterManager* boosters = BoosterManager::InstanceOrNull();
    if (!boosters) return;
    if (!tutorialManager) {
        if (cell) boosters->CellTapped(*cell);
    } else if (cell && tutorialManager->CanClick(cell)) {
        boosters->CellTapped(*cell);
        // Tested again because a tutorial can be gone once CellTapped has run.
        if (tutorialManager) tutorialManager->Next(cell);
    }
}

}  // namespace game
