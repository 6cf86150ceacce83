#pragma once
#include "game/shop/native/NativeBillingProxy.h"
#include "game/shop/store/DelayedCalls.h"

namespace game {

/// Plays the plug-in's part, message by message, where there is none: everything can be bought, at made-up prices.
class EditorBillingProxy : public NativeBillingProxy {
public:
    void InitializeBilling() override;
    void QueryInventory(const std::vector<std::string>& productIds) override;
    void StartPurchase(const std::string& productId, const std::string& payload) override;
    void ConsumePurchase(const std::string& transactionId) override;
    void RetryPurchases() override;

private:
    using Entry = void (NativeBillingProxy::*)(const std::string& message);
    void Tell(const std::string& text, bool matters);
    void Answer(double seconds, Entry entry, const StringHelper::Fields& fields);

    DelayedCalls answers;
};

}  // namespace game
