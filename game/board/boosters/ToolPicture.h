#pragma once
#include <string_view>

#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// A booster's tool flies above the board: it is larger than a piece, and there is its shadow below it.
void AddToolPicture(Object& tool, std::string_view picture, bool mirrored = false);

}  // namespace game
