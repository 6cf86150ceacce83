#pragma once
#include "game/map/icons/StarChestIcon.h"

namespace game {

/// The stars of the last level rise from the level button, turn to the player, and fly into their chest one by one.
Routine FlyStars(Ref<StarChestIcon> chest, int count, Vec3 start);

}  // namespace game
