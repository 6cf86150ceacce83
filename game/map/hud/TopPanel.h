#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Coins, lives and settings along the upper edge. Made for a view of this width.
void AddTopPanel(Object& top, float width);

/// For a display that things fly to.
ParticleSystem& AddHitSparkles(Object& display, Vec2 place);

}  // namespace game
