#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "game/core/Service.h"
#include "game/core/player/InventoryItemType.h"

namespace morvex::protobuf::messages {
class RemoteSaleData;
}

namespace game {

/// Something that is paid with coins.
struct Package {
    int CostInCoins = 0;
    /// How many items one payment gives.
    int Count = 0;
};

/// Coins that are paid with money.
struct CoinData {
    int CoinAmount = 0;
    /// The place in its list, from 1.
    int No = 0;
    /// Hours of unlimited lives that come with them.
    int LifeTime = 0;
    /// The store's product id.
    std::string PackageName;
};

/// Coins and boosters that are paid with money.
struct BundlePackage {
    enum class Badge { None = 0, Sale = 1, MostPopular = 2, Best = 3 };

    /// The store's product id.
    std::string BundleId;
    /// From the smallest, 1, to the largest, 6.
    int Order = 0;
    int Coins = 0;
    /// Of each booster.
    int BoosterCount = 0;
    /// Hours.
    int UnlimitedLivesDuration = 0;
    /// Rich text.
    std::string DefaultPrice;
    Badge CurrentBadge = Badge::None;

    static const std::vector<InventoryItemType> Boosters, BoostersWithUnlimitedLife;
    /// What it holds besides coins, in the order in which it is shown.
    const std::vector<InventoryItemType>& Contents() const
    {
        return UnlimitedLivesDuration > 0 ? BoostersWithUnlimitedLife : Boosters;
    }
};

/// Everything that the game sells, and its prices. The server may change prices in coins and `Coins`; the rest comes
/// with the game.
class SalesData : public Service<SalesData> {
public:
    static constexpr int EgoStepCount = 5;

    SalesData();

    /// The n-th offer of extra moves within one level.
    std::array<Package, EgoStepCount> EgoSteps{{{100, 1}, {200, 1}, {300, 1}, {400, 1}, {500, 1}}};
    Package Ego{100, 1};
    Package Life{100, 5};
    Package DiscoballPackage{200, 3}, HammerPackage{200, 3}, BoxingGlovePackage{400, 3}, AnvilPackage{400, 3},
        RocketPackage{100, 3}, BombPackage{150, 3}, ShufflePackage{100, 3}, PaintBrushPackage{10, 10},
        OthersPackage{250, 3};
    /// Coins that a player earns by helping a team mate.
    Package SocialHelp{1, 1};
    Package TeamCreate{100, 1};
    /// Coins for joining a team for the first time.
    Package TeamPrize{100, 1};

    /// All that the store sells for the game, in the order in which the store is told of it.
    std::vector<std::string> ProductBundleIds;
    /// The coin packs. May be empty.
    std::vector<CoinData> Coins;
    /// The bundle shop's rows of coins. The same product may give another amount here than in `Coins`.
    std::vector<CoinData> BundleCoins;
    /// The first one is for beginners.
    std::vector<BundlePackage> Bundles;
    /// Rich texts by product id.
    std::map<std::string, std::string> DefaultPrices;
    /// Of the server's data; 0 while there are none.
    int Version = 0;

    Package GetBoosterPackage(InventoryItemType type) const;
    /// Null when it is no bundle.
    const BundlePackage* FindBundle(const std::string& productId) const;

    /// Throws, and changes nothing, when a price or an amount is below 0.
    void InitFromRemote(const morvex::protobuf::messages::RemoteSaleData& data);

private:
    /// By the name that the server uses; null when there is none.
    Package* FindPackage(const std::string& name);
};

}  // namespace game
