/*
 * Colours and runs the effects of a disco ball: a ray with a beam behind its head, and a burst.
 * The ray remembers where it stood at Play, and on each Update stretches the beam from there to
 * its present position. Something else moves the head. PlayAt fetches a burst and tints it before
 * starting it.
 */
#include "game/playscreen/effects/players/DiscoParticlePlayers.h"

#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "engine/scene/Object.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/EffectColors.h"

namespace game {

void DiscoRayParticlePlayer::SetColor(MatchType color)
{
    if (DiscoRayColorGlow) DiscoRayColorGlow->colors = {White.WithAlpha(0.6f)};
    if (Beam) Beam->color = Lerp(EffectColor(color), White, 0.35f);
}

void DiscoRayParticlePlayer::Play()
{
    ParticlePlayer::Play();
    // The ray must already stand at its origin when Play is called.
    from = GetObject().Position();
    age = 0;
    StretchBeam();
}

void DiscoRayParticlePlayer::DoRecycleControl()
{
    // Holds the ray back while the glow lives; then the base still waits for the main particle.
    if (!DiscoRayColorGlow || !DiscoRayColorGlow->IsAlive()) ParticlePlayer::DoRecycleControl();
}

void DiscoRayParticlePlayer::Update()
{
    ParticlePlayer::Update();
    // The base update may just have recycled the ray.
    if (!Acting) return;
    age += Clock::Delta();
    // The default speed of 90 gives 450 degrees a second.
    if (RotateTransform)
        RotateTransform->SetLocalRotation(RotateTransform->LocalRotation() + RotationSpeed * 5 * Clock::Delta());
    StretchBeam();
}

void DiscoRayParticlePlayer::StretchBeam()
{
    if (!Beam) return;
    Vec3 head = GetObject().Position();
    Vec2 way = from - head;
    Object& beam = Beam->GetObject();
    beam.SetPosition((from + head) / 2);
    beam.SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    // The extra 0.3 lets the beam reach 0.15 past both ends.
    Beam->size = {way.Length() + 0.3f, 0.3f + 0.06f * std::sin(age * 40)};
    // Flashes at 0.85 and settles at 0.55 after a third of a second.
    Beam->SetAlpha(0.55f + 0.3f * std::max(0.f, 1 - age * 3));
}

void DiscoExplosionParticlePlayer::SetColor(MatchType color)
{
    if (ColorDependantParticleSystem) ColorDependantParticleSystem->colors = {EffectColor(color), White};
}

void DiscoExplosionParticlePlayer::PlayAt(Vec3 position, MatchType color)
{
    auto* burst = dynamic_cast<DiscoExplosionParticlePlayer*>(
        ParticlePool::PlayParticle(ParticlePool::DiscoExplodeParticle, position, false));
    // Null also when the effect is of another kind.
    if (!burst) return;
    burst->SetColor(color);
    burst->Play();
}

}  // namespace game
