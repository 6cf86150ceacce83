/*
 * Builds the records for the cloud storage from the publisher's counters and the player's state.
 * PassLevel and Purchase decide what is sent, and both end in Save, which adds the player's id,
 * level and the game's version. Without a storage partner nothing is sent, though a purchase is
 * still counted.
 */
#include "game/publisher/records/LeanCloudMgr.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/files/Preferences.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/Settings.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/publisher/adverts/AdvertCounters.h"
#include "game/publisher/partners/Partners.h"
#include "game/publisher/records/DataSaveManager.h"

namespace game {

namespace {

/// By the end of the product's id.
constexpr struct {
    // The dot is part of the ending, so an id ending in ".20" can't match ".2", nor ".bundle25"
    // match ".5". At most one entry fits, and their order doesn't matter.
    const char* Product;
    int Units;
} DefaultPrices[] = {{".1", 1},       {".2", 2},         {".5", 5},         {".10", 10},       {".20", 20},
                     {".40", 40},     {".50", 50},       {".80", 80},       {".100", 100},     {".bundle2", 2},
                     {".bundle7", 7}, {".bundle13", 13}, {".bundle25", 25}, {".bundle50", 50}, {".bundle100", 100}};

}  // namespace

void LeanCloudMgr::Init()
{
    if (!Partners::CloudStorage) return;
    Partners::CloudStorage->Start(Settings::Get("CloudStorageApplication", ""), Settings::Get("CloudStorageKey", ""),
                                  Settings::Get("CloudStorageAddress", ""));
}

void LeanCloudMgr::Save(const std::string& recordClass, nlohmann::json fields)
{
    if (!Partners::CloudStorage) return;
    // Set after the caller's fields, so these three names win over equal ones in them.
    fields["uid"] = std::to_string(UserIdHelper::Instance().UserId());
    fields["level"] = LevelHelper::Instance().GetHighestLevelUserWon();
    fields["version"] = Constants::ApplicationVersion;
    Partners::CloudStorage->Save(recordClass, fields);
}

void LeanCloudMgr::PassLevel()
{
    const int level = LevelHelper::Instance().GetHighestLevelUserWon();
    // Below 200 each 30th level is recorded, from there on each 20th: 180, then 200 and 220, but
    // not 210.
    if (level % (level < 200 ? 30 : 20) == 0) SaveLevel();
}

void LeanCloudMgr::SaveLevel()
{
    const PlayerData& data = DataSaveManager::Instance().Data();
    Save("PassLevel", {{"rewarded_show", data.RewardedCount},
                       {"interstitial_show", data.InterCount},
                       {"total_fail", data.FailCount},
                       {"gold", InventoryHelper::Instance().CachedCoin()},
                       {"purchase", data.PurchaseAmount}});
}

void LeanCloudMgr::Purchase(const CompletedPurchase& purchase)
{
    // Has to come before Save, so that "pay" includes this purchase. An unknown product adds 0 and
    // is still recorded.
    DataSaveManager::Instance().Pay(float(ItemPrice(purchase.productId)));
    Save("Purchase", {{"item_name", purchase.title},
                      {"item_id", purchase.productId},
                      {"total_purchase_count", std::max(0, AdvertCounters::PurchaseCount - 1)},  // those before it
                      {"media", Preferences::GetString("Media")},
                      {"pay", DataSaveManager::Instance().Data().PurchaseAmount}});
}

int LeanCloudMgr::ItemPrice(const std::string& productId)
{
    for (const auto& [product, units] : DefaultPrices)
        if (productId.ends_with(product)) return units;
    return 0;
}

}  // namespace game
