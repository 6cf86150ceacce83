#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/map/hud/displays/CoinsOnTheWay.h"
#include "game/shop/purchases/Goods.h"
#include "game/shop/store/BillingProxy.h"

namespace game {

/// What came of a purchase.
struct PurchaseEnd {
    enum class Result { Failed, Granted };
    Result result = Result::Failed;
    /// What the player has received.
    Goods goods;
    /// His new coins, for a screen that lets them fly. Every other one shows them at once.
    CoinsOnTheWay coins;
};

/// What screens need to sell something for money. The player has the goods when the answer comes, whatever has become
/// of the screen by then:
///
///     PurchaseEnd end = co_await MorvexBillingHelper::Instance().StartPurchase(productId, CoinTable::BundleCoins);
///     if (end.result == PurchaseEnd::Result::Granted) ...
class MorvexBillingHelper : public Service<MorvexBillingHelper> {
public:
    /// `table` is the one that the screen shows: the amount of coins depends on it. Refused while the same product is
    /// being bought.
    RoutineFor<PurchaseEnd> StartPurchase(std::string productId, CoinTable table);
    bool PurchaseInProgress() const { return !waiting.empty(); }

    /// The store has told its products.
    bool IsReady() const { return !products.empty(); }
    /// What a screen shows: the store's price, or else the one it asked last, or the catalogue's.
    std::string PriceFor(const std::string& productId) const;
    /// Rich texts: the store's price, or else the catalogue's.
    std::optional<std::string> GetCostText(const std::string& productId) const;
    /// What the store asked when it was last reached.
    std::optional<std::string> GetCachedCostText(const std::string& productId) const;
    static std::string CreatePriceText(const BillingProduct& product);
    std::optional<BillingProduct> GetBillingProduct(const std::string& productId) const;

    // For `PurchaseHandler`.
    /// Answers the one who waits, if any.
    void EndPurchase(const std::string& productId, const PurchaseEnd& end);
    void SetProducts(std::vector<BillingProduct> products);

private:
    std::map<std::string, std::function<void(PurchaseEnd)>> waiting;  // by product
    std::vector<BillingProduct> products;
};

}  // namespace game
