/*
 * Simulates flakes inside a round globe without a particle system. Init creates the sprites once,
 * Reset scatters them with random speeds, and Move advances them one step per Update. Shake
 * scatters the same flakes again. `Reference`, `Count` and the radii must be set before Init,
 * since flakes are built and placed from them.
 */
#include "game/playscreen/effects/players/SnowParticlePlayer.h"

#include <cmath>
#include <random>

#include "engine/scene/Object.h"
#include "game/core/PerStart.h"

namespace game {

namespace {

constexpr float Gravity = -0.12f, VelocityFactor = 1.5f, Floor = -0.4f;

/// For the eye only: the board's own chance must come out the same with and without a screen.
float Chance(float low, float high)
{
    // Kept between calls, so that successive draws differ.
    static PerStart<std::minstd_rand> source;
    return std::uniform_real_distribution<float>(low, high)(source);
}

}  // namespace

void SnowParticlePlayer::Init()
{
    // A second call must not add another set of flakes.
    if (!particles.empty()) return;
    for (int i = 0; i < Count; ++i) {
        SnowParticle flake;
        flake.Content = Object::Create("Flake", &GetObject()).Add<SpriteRenderer>(Reference);
        flake.Phase = std::floor(Chance(1, 100));
        particles.push_back(flake);
    }
    Reset();
}

void SnowParticlePlayer::Reset()
{
    for (SnowParticle& flake : particles) {
        flake.Fall = Chance(0.1f, 2.5f);
        flake.Sway = Chance(0.001f, 0.015f);
        flake.PhaseStep = std::floor(Chance(1, 100)) * 0.001f;
        flake.Active = true;
        Object& object = flake.Content->GetObject();
        object.SetActive(true);
        object.SetLocalPosition({Chance(-Radius, Radius), Chance(Floor, 0.2f)});
        object.SetLocalScale(Chance(0.1f, 0.4f));
    }
}

void SnowParticlePlayer::Move()
{
    for (SnowParticle& flake : particles) {
        if (!flake.Active) continue;
        // A flake with a Fall of 2.5 drops to 2.38 and rises 0.00357 in its first step; after some
        // 20 steps it turns and sinks.
        flake.Fall += Gravity;
        flake.Phase += flake.PhaseStep;
        Object& object = flake.Content->GetObject();
        Vec3 place = object.LocalPosition();
        place.x += std::sin(flake.Phase) * flake.Sway;
        place.y += flake.Fall * 0.001f * VelocityFactor;
        object.SetLocalPosition(place);
        bool outside = place.x * place.x + place.y * place.y > Radius * Radius - InnerRadius;
        // Outside the circle a flake is hidden but keeps moving, so one that left at the top can
        // come back into view.
        object.SetActive(!outside);
        // Below the floor it could only sink further, so it rests until the next Reset.
        if (outside && place.y < Floor) flake.Active = false;
    }
}

void SnowParticlePlayer::Update()
{
    Move();
}

void SnowParticlePlayer::Shake()
{
    Reset();
    // Reset scatters over a rectangle; this step hides the flakes that landed outside the circle
    // before they are seen.
    Move();
}

void SnowParticlePlayer::UpdateSorting(Sorting sorting)
{
    // Reaches existing flakes only, so sorting has to be applied after Init.
    for (SnowParticle& flake : particles)
        sorting.ApplyTo(*flake.Content);
}

}  // namespace game
