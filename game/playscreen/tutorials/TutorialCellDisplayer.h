#pragma once
#include "game/Prelude.h"
#include "game/shell/guide/Guide.h"

namespace game {

/// A window in the dark, most often over a cell of the board. Those side by side make one area with round corners.
class TutorialCellDisplayer : public Component {
public:
    /// On which sides the lit area goes on.
    struct Neighbours {
        bool Left, Right, Above, Below;
    };
    /// `border` widens the area where it ends; its corners may be rounder than those of cells.
    static TutorialCellDisplayer& Open(Guide& guide, Rect area, Neighbours lit, float border = 0, float roundness = 1);
};

}  // namespace game
