#pragma once
#include "game/core/player/InventoryItemType.h"

namespace game {

/// What things cost in coins, until the shop's catalogue says otherwise.
struct Package {
    int CostInCoins = 0, Count = 0;
};

struct Prices {
    static constexpr Package Life{100, 5};
    /// In coins, for joining a team for the first time.
    static constexpr int TeamPrize = 100;
    /// The n-th offer of extra moves within one level, from 1.
    static Package EgoStep(int offer) { return {100 * offer, 1}; }
    static Package GetBoosterPackage(InventoryItemType type)
    {
        switch (type) {
            case InventoryItemType::Hammer:
            case InventoryItemType::DiscoBall:
                return {200, 3};
            case InventoryItemType::Anvil:
            case InventoryItemType::BoxingGlove:
                return {400, 3};
            case InventoryItemType::Rocket:
            case InventoryItemType::Dice:
                return {100, 3};
            case InventoryItemType::Bomb:
                return {150, 3};
            case InventoryItemType::PaintBrush:
                return {10, 10};
            default:
                return {250, 3};
        }
    }
};

}  // namespace game
