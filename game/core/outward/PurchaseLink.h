#pragma once
#include <functional>
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// A purchase for real money whose goods the player has received.
struct CompletedPurchase {
    std::string productId, transactionId;
    /// What the store calls the product.
    std::string title;
    float price = 0;
    std::string currency;
    /// That it brought.
    int coins = 0;
    /// The player had never paid before.
    bool isFirst = false;
};

/// One that came to nothing, also because the player changed his mind.
struct FailedPurchase {
    std::string productId;
    float price = 0;
    std::string currency;
    /// What the store says about it.
    std::string reason;
};

struct PurchaseLink {
    /// Once for each purchase: statistics and adverts count it.
    static inline PerStart<engine::Signal<const CompletedPurchase&>> completed;
    static inline PerStart<engine::Signal<const FailedPurchase&>> failed;
    /// The player is in the store, which covers the game.
    static inline Slot<bool()> isPaying = [] { return false; };
};

}  // namespace game
