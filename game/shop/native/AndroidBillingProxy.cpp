/*
 * Turns each request to the store into a call of the plug-in, by method name and with one text as
 * argument.
 */
#include "game/shop/native/AndroidBillingProxy.h"

namespace game {

void AndroidBillingProxy::InitializeBilling()
{
    // Goes first, because the answer to initializeBilling already needs this name.
    plugin("getBillingProxy", "BillingProxy");
    plugin("initializeBilling", config.MarketType == BillingConfig::Market::Google ? "Google" : "Amazon");
}

void AndroidBillingProxy::QueryInventory(const std::vector<std::string>& productIds)
{
    plugin("queryInventory", StringHelper::ToStringRepresentation({productIds.begin(), productIds.end()}));
}

void AndroidBillingProxy::StartPurchase(const std::string& productId, const std::string& payload)
{
    plugin("startPurchase", StringHelper::ToStringRepresentation({productId, payload}));
}

}  // namespace game
