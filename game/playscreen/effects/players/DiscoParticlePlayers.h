#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"

namespace game {

/// A ray of a disco ball: its head flies to a cube, and light joins it to where it came from.
class DiscoRayParticlePlayer : public ParticlePlayer {
public:
    Ref<ParticleSystem> DiscoRayColorGlow;
    Ref<Object> RotateTransform;
    float RotationSpeed = 90;  ///< fifths of a degree a second
    Ref<SpriteRenderer> Beam;

    void SetColor(MatchType color);
    void Play() override;
    void DoRecycleControl() override;
    void Update() override;

private:
    void StretchBeam();
    Vec3 from;
    float age = 0;
};

/// The burst of a disco ball.
class DiscoExplosionParticlePlayer : public ParticlePlayer {
public:
    Ref<ParticleSystem> ColorDependantParticleSystem;
    void SetColor(MatchType color);
    static void PlayAt(Vec3 position, MatchType color);
};

}  // namespace game
