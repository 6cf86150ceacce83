/*
 * Holds the built-in catalogue and lays the server's prices over it. The constructor makes the
 * product ids and their default prices first, because the bundles look their prices up there.
 * InitFromRemote checks all data before it changes prices, coin packs and version; bundles and
 * product ids stay as built. The other methods look up a bundle or a package.
 */
#include "game/shop/catalogue/SalesData.h"

#include <algorithm>
#include <stdexcept>

#include "backend.pb.h"
#include "game/core/identity/Settings.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

using Item = InventoryItemType;
using Badge = BundlePackage::Badge;

struct Product {
    const char* suffix;
    const char* dollars;
};

// Each suffix given to a bundle must have a row here, or the price lookup in the constructor
// throws.
constexpr Product Products[] = {
    {"1", "0.99"},       {"2", "1.99"},         {"5", "4.99"},         {"10", "9.99"},        {"20", "19.99"},
    {"40", "39.99"},     {"50", "49.99"},       {"80", "79.99"},       {"100", "99.99"},      {"bundle2", "1.99"},
    {"bundle7", "6.99"}, {"bundle13", "12.99"}, {"bundle25", "24.99"}, {"bundle50", "49.99"}, {"bundle100", "99.99"},
};

/// The store knows the products of all publishers by such names.
std::string ProductId(const std::string& suffix)
{
    return Settings::Get("ProductPrefix", "com.klonkadoo.") + "dazzrow." + suffix;
}

std::vector<CoinData> CoinList(std::initializer_list<std::pair<const char*, int>> rows)
{
    std::vector<CoinData> list;
    // The place is taken from the size before the row is added, so the first row gets 1. These
    // packs bring no unlimited lives.
    for (auto [suffix, coins] : rows)
        list.push_back({coins, int(list.size()) + 1, 0, ProductId(suffix)});
    return list;
}

}  // namespace

const std::vector<Item> BundlePackage::Boosters{Item::DiscoBall, Item::Rocket, Item::BoxingGlove, Item::Bomb,
                                                Item::Anvil,     Item::Hammer, Item::Dice};
// The same seven boosters in another order, behind the unlimited lives. Contents picks this list
// when a bundle's duration is above 0.
const std::vector<Item> BundlePackage::BoostersWithUnlimitedLife{
    Item::UnlimitedLife, Item::Rocket, Item::DiscoBall, Item::Bomb,
    Item::BoxingGlove,   Item::Hammer, Item::Anvil,     Item::Dice};

SalesData::SalesData()
    : Coins(CoinList({{"1", 100}, {"5", 550}, {"10", 1200}, {"20", 2500}, {"50", 6500}, {"100", 14000}})),
      BundleCoins(CoinList({{"2", 150}, {"5", 500}, {"10", 1000}, {"20", 2000}, {"40", 4000}, {"80", 8000}}))
{
    for (const Product& product : Products) {
        ProductBundleIds.push_back(ProductId(product.suffix));
        // Product "2" gets a smaller dollar sign followed by 1.99.
        DefaultPrices[ProductBundleIds.back()] = std::string("<size=78%>$</size> ") + product.dollars;
    }
    // Bundles are numbered in the order of these calls, so they must go from the smallest to the
    // largest.
    auto add = [&](const char* suffix, int coins, int boosters, int hours, Badge badge) {
        std::string id = ProductId(suffix);
        Bundles.push_back({id, int(Bundles.size()) + 1, coins, boosters, hours, DefaultPrices.at(id), badge});
    };
    add("bundle2", 200, 1, 0, Badge::Sale);
    add("bundle7", 500, 1, 0, Badge::None);
    add("bundle13", 1000, 3, 0, Badge::MostPopular);
    // 2000 coins, 5 of each booster and 6 hours of unlimited lives; the three bundles before it
    // have no hours, so their contents leave the lives out.
    add("bundle25", 2000, 5, 6, Badge::None);
    add("bundle50", 4000, 15, 12, Badge::None);
    add("bundle100", 10000, 30, 48, Badge::Best);
}

// Gives a copy, so a caller that keeps it doesn't see prices that the server changes later.
Package SalesData::GetBoosterPackage(InventoryItemType type) const
{
    switch (type) {
        case Item::Hammer:
            return HammerPackage;
        case Item::Anvil:
            return AnvilPackage;
        case Item::BoxingGlove:
            return BoxingGlovePackage;
        case Item::Rocket:
            return RocketPackage;
        case Item::Bomb:
            return BombPackage;
        case Item::DiscoBall:
            return DiscoballPackage;
        case Item::Extra5Moves:
            // The general price of extra moves; the rising prices within a level are in EgoSteps.
            return Ego;
        case Item::Dice:
            return ShufflePackage;
        case Item::PaintBrush:
            return PaintBrushPackage;
        default:
            return OthersPackage;
    }
}

// Points into Bundles and is valid only as long as that list isn't changed; InitFromRemote leaves
// it alone.
const BundlePackage* SalesData::FindBundle(const std::string& productId) const
{
    auto found = std::ranges::find(Bundles, productId, &BundlePackage::BundleId);
    return found == Bundles.end() ? nullptr : &*found;
}

Package* SalesData::FindPackage(const std::string& name)
{
    // The server's names differ from the item types: "Shuffle" is the package that
    // GetBoosterPackage gives for Dice. "Ego1" to "Ego5" are the steps 0 to 4, so a change of
    // EgoStepCount needs a change here.
    const std::pair<const char*, Package*> packages[] = {
        {"Ego1", &EgoSteps[0]},
        {"Ego2", &EgoSteps[1]},
        {"Ego3", &EgoSteps[2]},
        {"Ego4", &EgoSteps[3]},
        {"Ego5", &EgoSteps[4]},
        {"EgoPackage", &Ego},
        {"Life", &Life},
        {"Discoball", &DiscoballPackage},
        {"Hammer", &HammerPackage},
        {"BoxingGlove", &BoxingGlovePackage},
        {"Anvil", &AnvilPackage},
        {"Rocket", &RocketPackage},
        {"Bomb", &BombPackage},
        {"Shuffle", &ShufflePackage},
        {"PaintBrush", &PaintBrushPackage},
        {"Others", &OthersPackage},
        {"SocialHelp", &SocialHelp},
        {"TeamCreate", &TeamCreate},
        {"TeamPrize", &TeamPrize},
    };
    for (auto [known, package] : packages)
        if (name == known) return package;
    return nullptr;
}

void SalesData::InitFromRemote(const morvex::protobuf::messages::RemoteSaleData& data)
{
    LogManager::Debug(LogTags::SalesData, "SalesData refreshing..");
    // Both lists are checked before the first assignment, so one bad entry can't leave half of the
    // new prices in place.
    for (const auto& purchase : data.purchases())
        if (purchase.amount() < 0 || purchase.count() < 0)
            throw std::invalid_argument("a price or an amount below 0 for " + purchase.name());
    for (const auto& pack : data.coins())
        if (pack.amount() < 0 || pack.lifetime() < 0)
            throw std::invalid_argument("an amount below 0 in " + pack.package());

    // Unknown names are skipped, and packages that the server doesn't mention keep their values.
    // If a name comes twice, the last one counts.
    for (const auto& purchase : data.purchases())
        if (Package* package = FindPackage(purchase.name())) *package = {purchase.amount(), purchase.count()};
    // Unlike the packages, the coin packs are replaced as a whole, so an empty list from the
    // server leaves none.
    Coins.clear();
    for (const auto& pack : data.coins())
        Coins.push_back({pack.amount(), pack.no(), pack.lifetime(), pack.package()});
    // Packs with the same number are ordered by amount: (1, 500) and (1, 100) end up with 100
    // first.
    std::ranges::sort(Coins, {}, [](const CoinData& pack) { return std::pair(pack.No, pack.CoinAmount); });
    Version = data.version();
    LogManager::Debug(LogTags::SalesData, "SalesData refreshing done, version:{0}", Version);
}

}  // namespace game
