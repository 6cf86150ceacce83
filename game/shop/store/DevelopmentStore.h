#pragma once
#include <functional>

#include "game/core/PerStart.h"
#include "game/shop/store/BillingProxy.h"
#include "game/shop/store/DelayedCalls.h"
#include "game/shop/store/StoreSheet.h"

namespace game {

/// Stands in for the store of a phone. It takes no money; otherwise it does what a real one does: the player can buy,
/// cancel or fail, and it delivers each purchase again, also after a restart, until it is completed.
class DevelopmentStore : public BillingProxy {
public:
    /// How long it takes to answer, in seconds.
    static constexpr double AnswerTime = 0.3;
    /// Asks the player. Tests answer themselves.
    static inline Slot<void(const BillingProduct&, std::function<void(StoreSheet::Answer)>)> ask = StoreSheet::Ask;

    void InitializeBilling() override;
    void QueryInventory(const std::vector<std::string>& productIds) override;
    void StartPurchase(const std::string& productId, const std::string& payload) override;
    void ConsumePurchase(const std::string& transactionId) override;
    void RetryPurchases() override;

private:
    void Answer(StoreSheet::Answer answer, const std::string& productId, const std::string& payload);
    void Later(std::function<void()> answer) { answers.After(AnswerTime, std::move(answer)); }

    DelayedCalls answers;
};

}  // namespace game
