/*
 * Takes what the store reports as paid to the player's inventory and then tells the store that it
 * is done. `Start` wires the store's signals to the private methods; a store that is ready is
 * asked for its products and for purchases never completed, and these end in `Deliver` just as
 * fresh ones do. `Deliver` stores the goods together with the transaction id, closes the database
 * and only then consumes the purchase. A kill in between leads to a second delivery, which the
 * stored id reduces to a mere completion. `buying` holds the one product being paid for, and while
 * it is set further clicks are refused.
 */
#include "game/shop/purchases/PurchaseHandler.h"

#include "engine/core/Guarded.h"
#include "engine/files/Preferences.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/database/DatabaseManager.h"
#include "game/core/database/Transaction.h"
#include "game/core/developer/DebugManager.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/map/MapLinks.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/purchases/MorvexBillingHelper.h"
#include "game/shop/purchases/PurchaseDao.h"

namespace game {

namespace {

/// Travels with the purchase, so that a delivery after a restart gives what the player was shown.
std::string PayloadOf(CoinTable table)
{
    return table == CoinTable::Coins ? "Coins" : "BundleCoins";
}

CoinTable TableOf(const std::string& payload)
{
    // Whatever isn't exactly "Coins", an empty payload too, is read as `BundleCoins`, so every
    // purchase has a table.
    return payload == PayloadOf(CoinTable::Coins) ? CoinTable::Coins : CoinTable::BundleCoins;
}

/// Counted anew each time: the game may have been killed between a grant and this.
void UpdatePreferences()
{
    AdvertLink::Remove();
    Preferences::Set("PurchaseCount", PurchaseDao::Instance().CountAll());
    Preferences::Save();
}

}  // namespace

void PurchaseHandler::Start()
{
    // The store is made and listened to once. A later call, such as the one after a refused click,
    // only initializes it again, so no signal gets a second listener.
    if (!store) {
        if (!MakeStore) return;
        DebugManager::Note("Purchase handler");
        store = MakeStore();
        DebugManager::Note(std::string("m_IsGooglePlayStoreSelected = ") + (store->IsGooglePlay() ? "True" : "False"));
        store->OnInitializeResult.Listen(
            [this](bool ready, const std::string& problem) { Initialized(ready, problem); });
        store->OnQueryInventoryResult.Listen([](bool known, std::vector<BillingProduct> products) {
            // An inventory that couldn't be read leaves the products known so far in place.
            if (!known) return;
            DebugManager::Note("Available items:");
            MorvexBillingHelper::Instance().SetProducts(std::move(products));
        });
        store->OnPurchaseSuccess.Listen([this](const BillingPurchase& purchase) { Deliver(purchase); });
        store->OnPurchaseFail.Listen([this](const BillingFailure& failure) { Fail(failure); });
    }
    store->InitializeBilling();
}

void PurchaseHandler::Initialized(bool canBeUsed, const std::string& problem)
{
    isInitialized = canBeUsed;
    if (!canBeUsed) return Log::Warning("Billing failed to initialize! " + problem);
    store->QueryInventory(SalesData::Instance().ProductBundleIds);
    // Doesn't wait for the products: what `Deliver` gives comes from `Goods`, and a product still
    // unknown only leaves its report with default values.
    store->RetryPurchases();
}

void PurchaseHandler::PurchaseButtonClick(const std::string& productId, CoinTable table)
{
    MorvexBillingHelper& billing = MorvexBillingHelper::Instance();
    // Both are needed: the store must offer the product, and the game must know what to give for
    // it.
    bool isSold = billing.GetBillingProduct(productId) && Goods::Find(productId, table);
    const char* refusal = !buying.empty()  ? "Please wait, purchase in progress"
                          : !isInitialized ? "Purchasing is not initialized"
                          : !isSold        ? "No product has this id"
                                           : nullptr;
    if (refusal) {
        LogManager::Warning(LogTags::MorvexPurchases, "{0}: {1}", refusal, productId);
        DebugManager::Note(refusal);
        billing.EndPurchase(productId, {});
        if (!isInitialized) Start();  // it may be there the next time
        return;
    }
    // Set before the store is called, and cleared by a success or failure that isn't a retry.
    buying = productId;
    store->StartPurchase(productId, PayloadOf(table));
}

void PurchaseHandler::Deliver(const BillingPurchase& purchase)
{
    // A purchase delivered again says nothing about the one being paid for now, so it leaves
    // `buying` alone.
    if (!purchase.Retry) buying.clear();
    constexpr DebugLog<LogTags::MorvexPurchases> tell;
    MorvexBillingHelper& billing = MorvexBillingHelper::Instance();
    auto goods = Goods::Find(purchase.ProductId, TableOf(purchase.Payload));
    bool isNew = !PurchaseDao::Instance().IsGranted(purchase.TransactionId);
    // Read before `Grant`, which makes the player a paid user: afterwards no purchase would look
    // like the first.
    bool isFirst = !UserIdHelper::Instance().IsPaidUser;
    CoinsOnTheWay coins(isNew && goods ? goods->Coins : 0);  // from before they are stored
    if (isNew && !Grant(purchase, goods)) {
        // Never completed: the store delivers it again, perhaps to a later version of the game, or returns the money.
        LogManager::Fault(LogTags::MorvexPurchases, "User has been charged however {0} can not be handed over!",
                          purchase.ProductId);
        billing.EndPurchase(purchase.ProductId, {});
        return;
    }
    tell("Purchase OK: {0}", purchase.ProductId);
    DebugManager::Note("Purchase OK: " + purchase.ProductId);
    UpdatePreferences();
    // Completed when it is written to the disk: a battery that dies takes nothing back either. Until then the store
    // delivers it again.
    if (DatabaseManager::Instance().Close()) store->ConsumePurchase(purchase.TransactionId);
    tell("onSuccess: {0}", purchase.ProductId);
    // Goods given earlier only needed completing. A retry answers nobody, since the one who waits
    // may be buying the same product anew.
    if (!isNew) {
        if (!purchase.Retry) billing.EndPurchase(purchase.ProductId, {});
        return;
    }

    auto product = billing.GetBillingProduct(purchase.ProductId).value_or(BillingProduct());
    // `goods` can be dereferenced here: a new purchase without any was turned away by `Grant`.
    PurchaseLink::completed({purchase.ProductId, purchase.TransactionId, product.Title, product.PriceAsFloat(),
                             product.Currency, goods->Coins, isFirst});
    billing.EndPurchase(purchase.ProductId, {PurchaseEnd::Result::Granted, *goods, coins});
}

bool PurchaseHandler::Grant(const BillingPurchase& purchase, const std::optional<Goods>& goods)
{
    // Without an id the purchase couldn't be recognized when it is delivered again.
    if (!goods || purchase.TransactionId.empty()) return false;
    return Guarded("handing over a purchase", [&] {
        // The record and the goods share one transaction, so neither is stored without the other.
        Transaction grant;
        PurchaseDao::Instance().Add(purchase.TransactionId, purchase.ProductId);
        goods->Grant();
        if (!UserIdHelper::Instance().IsPaidUser) MorvexDateTime::ResetTime();  // who pays is trusted with the clock
        InventoryHelper::Instance().SetUserType(USER_TYPE_PAID, Sync::Soon);
        MapLinks::RetryAppliedWithoutAnyAction = true;
        grant.Commit();
        // Comes after the commit: a grant that doesn't get that far leaves the player unpaid, and
        // the next attempt still counts as his first.
        UserIdHelper::Instance().IsPaidUser = true;
    });
}

void PurchaseHandler::Fail(const BillingFailure& failure)
{
    LogManager::Warning(LogTags::MorvexPurchases, "Purchase failed: {0} ({1})", failure.ProductId, failure.Message);
    DebugManager::Note("Purchase failed: " + failure.ProductId);
    // A failed retry belongs to no click, so it neither frees `buying` nor answers a screen.
    if (failure.Retry) return;
    // A store that can't tell which product means the one that it was asked for.
    const std::string productId = failure.ProductId.empty() ? buying : failure.ProductId;
    // `productId` is a copy, because it may have been taken from `buying`, which is emptied here.
    buying.clear();
    MorvexBillingHelper& billing = MorvexBillingHelper::Instance();
    auto product = billing.GetBillingProduct(productId).value_or(BillingProduct());
    PurchaseLink::failed({productId, product.PriceAsFloat(), product.Currency, failure.Message});
    billing.EndPurchase(productId, {});
}

}  // namespace game
