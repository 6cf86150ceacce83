#pragma once
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// A band of light crosses the sprite on its object again and again, while it is enabled.
class BrelmShine : public Component {
public:
    /// Seconds from one crossing to the next; the crossing itself takes a third of them.
    float AnimationSpeedReduction = 3;

    void Update() override { Shine(float(std::fmod(Clock::Time() / AnimationSpeedReduction, 1) * 3)); }
    void Disabled() override { Shine(-1); }

private:
    void Shine(float place)
    {
        if (auto* sprite = GetObject().Get<SpriteRenderer>()) sprite->effect.shine = place <= 1 ? place : -1;
    }
};

}  // namespace game
