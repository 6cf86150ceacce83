/*
 * Links the shop to the billing side: a purchase is started here, parked under its product id, and
 * resumed when EndPurchase brings the answer. It also supplies price texts, from the store's
 * products once they are there, and before that from texts saved by an earlier SetProducts or from
 * the catalogue.
 */
#include "game/shop/purchases/MorvexBillingHelper.h"

#include <algorithm>

#include "engine/routines/Question.h"
#include "game/core/TextParts.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/purchases/PurchaseHandler.h"

namespace game {

namespace {

std::string CacheKey(const std::string& productId)
{
    // Saving and reading both go through this key, so the case of an id doesn't matter in the
    // cache.
    return "prc_" + LowerCase(productId);
}

}  // namespace

RoutineFor<PurchaseEnd> MorvexBillingHelper::StartPurchase(std::string productId, CoinTable table)
{
    LogManager::Debug(LogTags::MorvexBillingHelper, "Starting purchase for product {0}.", productId);
    // One purchase per product at a time. The second caller gets an empty end at once, and the
    // first one's answerer isn't overwritten.
    if (waiting.contains(productId)) {
        LogManager::Warning(LogTags::MorvexBillingHelper, "There is already an operation for this product waiting: {0}",
                            productId);
        co_return PurchaseEnd();
    }
    Question<PurchaseEnd> answer;
    // Registered before the click, since an answer that came during it would otherwise find nobody
    // waiting.
    waiting[productId] = answer.Answerer();
    PurchaseHandler::Instance().PurchaseButtonClick(productId, table);
    co_return co_await answer;
}

void MorvexBillingHelper::EndPurchase(const std::string& productId, const PurchaseEnd& end)
{
    // Taken out before it is called, so code resumed by the answer can already buy the same
    // product again. An id nobody waits for is only logged.
    auto entry = waiting.extract(productId);
    if (entry) entry.mapped()(end);
    LogManager::Debug(LogTags::MorvexBillingHelper, "Purchase arrived for productId:{0}", productId);
}

void MorvexBillingHelper::SetProducts(std::vector<BillingProduct> newProducts)
{
    products = std::move(newProducts);
    for (const BillingProduct& product : products)
        SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(CacheKey(product.Identifier),
                                                                 CreatePriceText(product));
}

std::string MorvexBillingHelper::PriceFor(const std::string& productId) const
{
    // Once the store is ready its list decides and the cache is passed over; a product missing
    // there falls through to the default price, and finally to an empty text.
    auto price = IsReady() ? GetCostText(productId) : GetCachedCostText(productId);
    if (price) return *price;
    const auto& prices = SalesData::Instance().DefaultPrices;
    auto known = prices.find(productId);
    return known == prices.end() ? "" : known->second;
}

std::optional<std::string> MorvexBillingHelper::GetCostText(const std::string& productId) const
{
    auto product = GetBillingProduct(productId);
    return product ? std::optional(CreatePriceText(*product)) : std::nullopt;
}

std::optional<std::string> MorvexBillingHelper::GetCachedCostText(const std::string& productId) const
{
    return SimpleDbPropertyDao::Instance().Find(CacheKey(productId));
}

std::string MorvexBillingHelper::CreatePriceText(const BillingProduct& product)
{
    // Without a currency the price stands alone. Otherwise the sign is smaller than the number and
    // goes before it for dollars and pounds, but after it for euros and lira: 4.99 in eur reads
    // 4.99 €.
    if (product.Currency.empty()) return product.Price;
    std::string currency = LowerCase(product.Currency);
    if (currency == "usd" || currency == "cad" || currency == "aud") return "<size=78%>$</size> " + product.Price;
    if (currency == "gbp") return "<size=78%>£</size> " + product.Price;
    if (currency == "eur") return product.Price + " <size=78%>€</size>";
    if (currency == "try") return product.Price + " <size=78%>TL</size>";
    return product.Price + "<size=78%>" + product.Currency + "</size> ";
}

std::optional<BillingProduct> MorvexBillingHelper::GetBillingProduct(const std::string& productId) const
{
    if (IsReady()) {
        auto found = std::ranges::find(products, productId, &BillingProduct::Identifier);
        return found == products.end() ? std::nullopt : std::optional(*found);
    }
    const auto& prices = SalesData::Instance().DefaultPrices;
    auto price = prices.find(productId);
    if (price == prices.end()) return {};
    // Keeps what follows the last space, so "$ 4.99" gives 4.99. Without a space rfind returns
    // npos, which plus 1 wraps to 0, and the whole text is kept.
    return BillingProduct{
        .Currency = "$", .Identifier = productId, .Price = price->second.substr(price->second.rfind(' ') + 1)};
}

}  // namespace game
