#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/Prelude.h"

namespace game {

/// A star on the score bar, lit when the score reaches it.
class ScoreBarStar : public Component {
public:
    void ResetStar();
    void PlayWinAnimation(int index);

    Ref<ParticleSystem> Particle;
    Ref<SpriteRenderer> WinStar;
};

}  // namespace game
