#pragma once
#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "game/Prelude.h"

namespace game {

/// A product as the store offers it.
struct BillingProduct {
    /// "USD"...
    std::string Currency;
    /// The product's id.
    std::string Identifier;
    /// With a decimal point, without the currency.
    std::string Price;
    /// In the player's language; not every store tells it.
    std::string Title;

    float PriceAsFloat() const;
};

enum class ErrorCode { UnknownError = 0, UserCancelled = 1, BillingNotAvailable = 2 };

/// Something that was paid and whose goods are due.
struct BillingPurchase {
    std::string TransactionId, ProductId;
    /// What `StartPurchase` was given.
    std::string Payload;
    /// Delivered before, but never completed.
    bool Retry = false;
};

struct BillingFailure {
    ErrorCode Code = ErrorCode::UnknownError;
    std::string Message, ProductId;
    bool Retry = false;
};

/// A store that takes money. All that it has to say comes on the main thread, and never inside a call.
class BillingProxy {
public:
    virtual ~BillingProxy() = default;

    /// Ends in `OnInitializeResult`.
    virtual void InitializeBilling() = 0;
    /// Ends in `OnQueryInventoryResult`.
    virtual void QueryInventory(const std::vector<std::string>& productIds) = 0;
    /// Ends in `OnPurchaseSuccess` or `OnPurchaseFail`.
    virtual void StartPurchase(const std::string& productId, const std::string& payload) = 0;
    /// The goods are with the player. Until it is told so, the store delivers a purchase again.
    virtual void ConsumePurchase(const std::string& transactionId) = 0;
    /// Delivers what was paid and never completed.
    virtual void RetryPurchases() = 0;
    /// Empty when the store doesn't tell.
    virtual std::string GetMarketUserId() { return ""; }
    virtual bool IsGooglePlay() const { return false; }

    /// Whether the store can be used, or else why not.
    Signal<bool, std::string> OnInitializeResult;
    Signal<bool, std::vector<BillingProduct>> OnQueryInventoryResult;
    Signal<BillingPurchase> OnPurchaseSuccess;
    Signal<BillingFailure> OnPurchaseFail;
};

}  // namespace game
