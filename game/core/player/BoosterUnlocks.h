#pragma once
#include "game/core/player/InventoryItemType.h"

namespace game {

/// The level in which a booster of the board can first be used: whoever wins the one before gets some. 1 for the
/// others.
constexpr int FirstLevelWith(InventoryItemType booster)
{
    switch (booster) {
        case InventoryItemType::Hammer:
            return 10;
        case InventoryItemType::BoxingGlove:
            return 13;
        case InventoryItemType::Anvil:
            return 17;
        case InventoryItemType::Dice:
            return 20;
        default:
            return 1;
    }
}

}  // namespace game
