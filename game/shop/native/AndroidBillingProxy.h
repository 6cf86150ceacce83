#pragma once
#include <functional>

#include "game/shop/native/NativeBillingProxy.h"

namespace game {

struct BillingConfig {
    enum class Market { Google = 0, Amazon = 1 };
    Market MarketType = Market::Google;
};

/// The store of an Android phone. The plug-in that reaches it isn't part of the game.
class AndroidBillingProxy : public NativeBillingProxy {
public:
    /// Calls a method of the plug-in. It answers by the name that "getBillingProxy" is told.
    using Plugin = std::function<std::string(const std::string& method, const std::string& argument)>;

    AndroidBillingProxy(Plugin plugin, BillingConfig config) : plugin(std::move(plugin)), config(config) {}

    bool IsGooglePlay() const override { return config.MarketType == BillingConfig::Market::Google; }

    void InitializeBilling() override;
    void QueryInventory(const std::vector<std::string>& productIds) override;
    void StartPurchase(const std::string& productId, const std::string& payload) override;
    void ConsumePurchase(const std::string& transactionId) override { plugin("consumePurchase", transactionId); }
    void RetryPurchases() override { plugin("retryPurchases", ""); }
    std::string GetMarketUserId() override { return plugin("getMarketUserId", ""); }

private:
    Plugin plugin;
    BillingConfig config;
};

}  // namespace game
