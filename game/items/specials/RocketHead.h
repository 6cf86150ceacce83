#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// One half of a rocket, with its fire. For the eye only: what it hits is the blast's business.
class RocketHead : public Component {
public:
    /// Cells that it stands out before it starts.
    static constexpr float Offset = 0.8f;

    int StepX = 0, StepY = 0;
    Ref<Object> Picture;
    Ref<ParticleSystem> TrailParticle;

    /// A hidden one below `parent`, which it leaves in the given direction.
    static RocketHead& Add(Object& parent, int stepX, int stepY);

    /// Shows it `offset` cells out and lets it fly off the screen, over the next cell in the given time.
    void Fly(float offset, float secondsToNextCell);
    void Hide();
};

}  // namespace game
