#pragma once
#include "engine/core/Vector.h"
#include "game/Prelude.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

/// Of a cube's burst and of what acts on cubes of the colour; white for None.
Color EffectColor(MatchType color);

}  // namespace game
