#pragma once
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// Turns clockwise without end: twice round in `5 / speed` seconds.
class Rotate : public Component {
public:
    /// Seconds before it starts.
    float delay = 0;
    float speed = 1;

    void FirstFrame() override
    {
        Tween::Rotate(GetObject(), -720, 5 / speed)
            .SetRelative()
            .SetEase(Ease::Linear)
            .SetLoops(-1, Loop::Incremental)
            .SetDelay(delay);
    }
};

}  // namespace game
