#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Service.h"
#include "game/shop/purchases/Goods.h"
#include "game/shop/store/BillingProxy.h"

namespace game {

/// Deals with the store: opens it when the game starts, and hands over whatever it delivers, once, whoever waits for it
/// and however often the game is killed meanwhile. Screens buy through `MorvexBillingHelper`.
class PurchaseHandler : public Service<PurchaseHandler> {
public:
    /// The store that the game was built with. Without one nothing can be bought.
    static inline Slot<std::unique_ptr<BillingProxy>()> MakeStore;

    void Start();
    /// Ends in `MorvexBillingHelper::EndPurchase`.
    void PurchaseButtonClick(const std::string& productId, CoinTable table);

private:
    void Initialized(bool canBeUsed, const std::string& problem);
    void Deliver(const BillingPurchase& purchase);
    /// All or nothing. False when it can't be done now.
    static bool Grant(const BillingPurchase& purchase, const std::optional<Goods>& goods);
    void Fail(const BillingFailure& failure);

    std::unique_ptr<BillingProxy> store;
    bool isInitialized = false;
    /// The product that the store asks the player to pay; empty when there is none.
    std::string buying;
};

}  // namespace game
