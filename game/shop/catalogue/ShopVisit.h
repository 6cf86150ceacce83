#pragma once
#include <string>

#include "game/core/PerStart.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

/// Why the player is in the shop, as the statistics name it.
struct ShopVisit {
    static constexpr const char *STORE = "Store", *LIFE = "Life", *EGO_1 = "EGO-1", *EGO_2 = "EGO-2", *EGO_3 = "EGO-3",
                                *EGO_4 = "EGO-4", *EGO_5 = "EGO-5", *HAMMER = "Hammer", *BOXING_GLOVE = "BoxingGlove",
                                *ANVIL = "Anvil", *DICE = "Dice", *ROCKET = "Rocket", *BOMB = "Bomb",
                                *DISCO = "DiscoBall", *PAINT_BRUSH = "PaintBrush", *OFFER = "Offer",
                                *UNLIMITED_LIVES = "UnlimitedLives", *TEAM_CREATE = "TeamCreate", *WHEEL = "Wheel";

    /// Set by whoever opens the shop; back to "Store" when it closes.
    static inline PerStart<std::string> TriggerReason = STORE;

    /// For the n-th offer of extra moves within a level; empty below 1.
    static std::string EgoIdToTriggerReason(int offer);
    /// Empty for what has no reason of its own.
    static std::string InventoryItemTypeToTriggerReason(InventoryItemType type);
};

}  // namespace game
