#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/Prelude.h"
#include "game/playscreen/effects/ShakeAnimation.h"

namespace game {

/// The anvil's picture, its smoke, and how the screen takes its landing. Its way down is the booster's.
class AnvilBooster : public Component {
public:
    static AnvilBooster& Make(Vec3 position);

    /// The ground is behind the panel below the board.
    void FallBehindPanel();
    /// It has reached the ground.
    void PlayHit();
    /// Lets the screen begin to shake: a frame for each panel that does, and one more.
    Routine GetWaiter();

private:
    Ref<ParticleSystem> trailSmoke;
    std::vector<Kept<ShakeAnimation>> shakes;
};

}  // namespace game
