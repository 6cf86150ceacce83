#pragma once
#include "game/shell/lists/VerticalScrollController.h"

namespace game {

/// Switches rows off while they are outside a band around the window.
class OptimisedVerticalScrollController : public VerticalScrollController {
public:
    bool ShouldOptimise = true;

    /// Heights in the space of the content's parent.
    void SetPoolDimensions(float max, float min)
    {
        highest = max;
        lowest = min;
    }

protected:
    void AfterUpdate() override;

private:
    float highest = 10, lowest = -10;
};

}  // namespace game
