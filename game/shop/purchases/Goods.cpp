/*
 * Turns a product id into the goods it stands for and hands them to the player. Find looks through
 * the bundles and then the coin lists, and Grant adds the result to the inventory and the lives.
 */
#include "game/shop/purchases/Goods.h"

#include <algorithm>

#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/purchases/HighestBundle.h"

namespace game {

namespace {

std::optional<Goods> InList(const std::vector<CoinData>& list, const std::string& productId)
{
    auto row = std::ranges::find(list, productId, &CoinData::PackageName);
    if (row == list.end()) return {};
    return Goods{
        .ProductId = productId, .Coins = row->CoinAmount, .Order = row->No, .UnlimitedLifeHours = row->LifeTime};
}

Goods ContentsOf(const BundlePackage& bundle)
{
    Goods goods{.ProductId = bundle.BundleId,
                .Coins = bundle.Coins,
                .Order = bundle.Order,
                .IsBundle = true,
                .UnlimitedLifeHours = bundle.UnlimitedLivesDuration};
    // Unlimited lives are already carried as hours; as a booster too they would be granted twice.
    for (InventoryItemType item : bundle.Contents())
        if (item != InventoryItemType::UnlimitedLife) goods.Boosters.emplace_back(item, bundle.BoosterCount);
    return goods;
}

}  // namespace

std::optional<Goods> Goods::Find(const std::string& productId, CoinTable table)
{
    const SalesData& sales = SalesData::Instance();
    // Bundles come first, so table matters only for coin packs.
    if (const BundlePackage* bundle = sales.FindBundle(productId)) return ContentsOf(*bundle);
    const std::vector<CoinData>*shown = &sales.BundleCoins, *other = &sales.Coins;
    if (table == CoinTable::Coins) std::swap(shown, other);
    // The server may have taken a pack off the list after it was paid.
    static const SalesData builtIn;
    // The first match wins. A pack that is in both current lists gives the amount of the one named
    // by table, and the built-in list counts only when both lack it.
    for (auto* list : {shown, other, &builtIn.Coins})
        if (auto goods = InList(*list, productId)) return goods;
    return {};
}

void Goods::Grant() const
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    inventory.AddItemAmount(InventoryItemType::Coins, Coins, Sync::Soon);
    LifeStatusHelper::Instance().AddUnlimitedLife(UnlimitedLifeHours);
    for (auto [booster, count] : Boosters)
        inventory.AddItemAmount(booster, count, Sync::Soon);
    // Called for coin packs as well; their id has order 0 and changes nothing.
    HighestBundle::Update(ProductId);
}

}  // namespace game
