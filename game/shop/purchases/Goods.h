#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/core/player/InventoryItemType.h"

namespace game {

/// Two lists of the catalogue may give different amounts of coins for the same product.
enum class CoinTable { BundleCoins, Coins };

/// What a product of the store gives the player.
struct Goods {
    std::string ProductId;
    int Coins = 0;
    /// The bundle's `Order`, or the `No` of the coins.
    int Order = 0;
    bool IsBundle = false;
    int UnlimitedLifeHours = 0;
    std::vector<std::pair<InventoryItemType, int>> Boosters;

    /// Nothing for a product that the game doesn't know. One that isn't in `table` any more is looked for in the
    /// others.
    static std::optional<Goods> Find(const std::string& productId, CoinTable table);
    /// Hands it over, and remembers the highest bundle that was bought. Inside a `Transaction`.
    void Grant() const;
};

}  // namespace game
