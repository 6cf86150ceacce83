#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Paper that rains over a celebration, from a line as wide as the screen around the object's place. It plays when it
/// comes to life, for three seconds.
ParticleSystem& AddConfetti(Object& parent, Vec3 place, int order);

}  // namespace game
