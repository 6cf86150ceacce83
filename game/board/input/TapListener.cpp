/*
 * Passes the cell under a lifted finger to the grid, but asks a registered tutorial first and
 * advances it afterwards.
 */
#include "game/board/input/TapListener.h"

#include "game/board/grid/MorvexGrid.h"

namespace game {

void TapListener::TouchEnded(Vec2 pixels)
{
    Cell* cell = GetTouchedCell(pixels);
    if (!tutorialManager) {
        currentGrid->UserPerfomedTouchOnCell(cell);
    } else if (tutorialManager->CanClick(cell)) {
        currentGrid->UserPerfomedTouchOnCell(cell);
        if (tutorialManager) tutorialManager->Next(cell);
    }
}

}  // namespace game
