/*
 * Pays with the coins at hand or, if they fall short, sends the player to the coin shop and tries
 * once more.
 */
#include "game/playscreen/dialogs/payment/Payment.h"

#include "game/board/level/LevelLinks.h"
#include "game/core/database/Transaction.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

bool PayNow(const Purchase& purchase)
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    // Read before spending, so the report below holds the old balance.
    int before = inventory.CachedCoin();
    Transaction payment;
    bool paid = inventory.SpendItemIfPossible(InventoryItemType::Coins, purchase.Price, Sync::Soon);
    // Granted before the commit, so price and goods belong to one transaction.
    if (paid) purchase.Grant();
    payment.Commit();
    LevelLinks::CoinsSpent({purchase.What, before, purchase.Price, paid});
    return paid;
}

RoutineFor<bool> Pay(Purchase purchase)
{
    if (PayNow(purchase)) co_return true;
    Question<CoinShopVisit> visit;
    // With a price of 900 and 300 coins, 600 are missing.
    int missing = purchase.Price - InventoryHelper::Instance().CachedCoin();
    LevelLinks::OpenCoinShop({purchase.What, missing}, visit.Answerer());
    CoinShopVisit bought = co_await visit;
    // The bundle already holds the goods, so this counts as paid without spending coins or calling
    // Grant.
    if (bought == CoinShopVisit::BoughtBundle && purchase.IsInBundles) co_return true;
    // What is no longer needed counts as settled too, and costs nothing.
    if (!purchase.IsNeeded()) co_return true;
    co_return bought != CoinShopVisit::BoughtNothing&& PayNow(purchase);
}

}  // namespace game
