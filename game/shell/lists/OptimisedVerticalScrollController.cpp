/*
 * Switches each row on or off after a frame's scrolling, by where the scrolled content has carried
 * it.
 */
#include "game/shell/lists/OptimisedVerticalScrollController.h"

namespace game {

void OptimisedVerticalScrollController::AfterUpdate()
{
    if (!ShouldOptimise) return;
    float scrolled = Content->LocalPosition().y;
    for (auto& row : GetContent()) {
        if (!row) continue;
        // A row at -12 under content scrolled to 5 stands at -7, inside the default band of -10 to
        // 10.
        float y = row->LocalPosition().y + scrolled;
        row->SetActive(y > lowest && y < highest);
    }
}

}  // namespace game
