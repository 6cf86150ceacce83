#pragma once
#include "engine/animation/Animator.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/Prelude.h"
#include "game/playscreen/effects/ShakeAnimation.h"

namespace game {

/// The boxing glove's picture, and how the screen takes its punch. Its way through the row is the booster's.
class BoxingGloveBooster : public Component {
public:
    static BoxingGloveBooster& Make(Vec3 position);

    /// Stretches for so many seconds.
    void PlayAnimationIn(float duration);
    void ShakeScreen();
    /// Slackens once the screen has calmed down a little.
    void PlayAnimationOut() { StartRoutine(PlayOut()); }

private:
    Routine PlayOut();

    Ref<Animator> animator;
    Ref<ParticleSystem> explodeParticle, hitParticle;
    std::vector<Kept<ShakeAnimation>> shakes;
};

}  // namespace game
