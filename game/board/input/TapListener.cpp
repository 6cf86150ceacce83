#include "game/board/input/TapListener.h"

#include "game/board/grid/MorvexGrid.h"

namespace game {

void TapListener::TouchStarted(Vec2 pixels)
{
    Cell* cell = GetTouchedCell(pixels);
    latestCell = cell;
    if (!tutorialManager && cell) cell->ShowHighlight();
}

void TapListener::TouchMoved(Vec2 pixels)
{
    if (tutorialManager) return;
    Cell* cell = GetTouchedCell(pixels);
    if (latestCell == cell) return;
    currentGrid->DisableHighlights();
    latestCell = cell;
    if (cell) cell->ShowHighlight();
}

void TapListener::TouchCancelled()
{
    currentGrid->DisableHighlights();
    latestCell = nullptr;
}

void TapListener::TouchEnded(Vec2 pixels)
{
    TouchCancelled();
    Cell* cell = GetTouchedCell(pixels);
    if (!tutorialManager) {
        currentGrid->UserPerfomedTouchOnCell(cell);
    } else if (tutorialManager->CanClick(cell)) {
        currentGrid->UserPerfomedTouchOnCell(cell);
        if (tutorialManager) tutorialManager->Next(cell);
    }
}

}  // namespace game
