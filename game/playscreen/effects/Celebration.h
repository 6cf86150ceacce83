#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Stars that fly apart when it is told to play, up to so many units a second. In `Layer::Dialogs`.
ParticleSystem& AddStarBurst(Object& parent, int count, float speed, int order = 900);

/// Paper that rains over a celebration, from a line as wide as the screen around the object's place. It plays when it
/// comes to life, for three seconds.
ParticleSystem& AddConfetti(Object& parent, Vec2 place, int order);
/// Paper that shoots up when it is told to play.
ParticleSystem& AddConfettiFountain(Object& parent, int order);

}  // namespace game
