#pragma once
#include <map>

#include "game/core/player/InventoryItemType.h"

namespace game {

/// What a reward was made of.
using RewardAmounts = std::map<InventoryItemType, int>;

}  // namespace game
