#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "game/core/outward/PurchaseLink.h"

namespace game {

/// Records for the publisher's cloud storage: one at some of the passed levels, and one for each purchase.
class LeanCloudMgr {
public:
    static void Init();
    /// With who the player is and how far he has come.
    static void Save(const std::string& recordClass, nlohmann::json fields);
    /// At every won level.
    static void PassLevel();
    static void SaveLevel();
    static void Purchase(const CompletedPurchase& purchase);
    /// What a product counts in the sum of a player's purchases; 0 for one that is unknown.
    static int ItemPrice(const std::string& productId);
};

}  // namespace game
