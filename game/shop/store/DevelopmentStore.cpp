/*
 * Plays a store whose memory is a small JSON file. Its answers go through `Later`, so they come
 * after the call has returned, as `BillingProxy` promises. A purchase is put to the player,
 * written to the file when he buys, and only then reported; it stays there until `ConsumePurchase`
 * removes it, and `RetryPurchases` reports what is left. The file is read anew each time it is
 * needed, so a restart makes no difference.
 */
#include "game/shop/store/DevelopmentStore.h"

#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Texts.h"
#include "game/shop/catalogue/SalesData.h"

namespace game {

namespace {

/// What the store remembers, in a file of its own: the game's saves are none of its business.
struct Books {
    /// Of all purchases there ever were.
    int count = 0;
    /// Paid and not completed, the oldest first.
    std::vector<BillingPurchase> unfinished;

    Books()
    {
        auto json = nlohmann::json::parse(Files::Read(Path()).value_or(""), nullptr, false);
        // A missing or malformed file is parsed without an exception into something that isn't an
        // object, and the books start empty.
        if (!json.is_object()) return;
        count = json.value("count", 0);
        for (const auto& row : json.value("unfinished", nlohmann::json::array()))
            unfinished.push_back({row.value("transaction", ""), row.value("product", ""), row.value("payload", "")});
    }
    /// Unlike any before it, also when the file was lost.
    std::string NextId()
    {
        // The count alone would begin at 1 again after a loss, so the time is added. With a count
        // of 4 and a clock at 1000.7 the id is "trial-5-1000".
        return "trial-" + std::to_string(++count) + "-" + std::to_string(std::int64_t(Clock::Utc()));
    }
    /// False when they can't be written: nothing may be sold then.
    bool Keep() const
    {
        nlohmann::json json{{"count", count}, {"unfinished", nlohmann::json::array()}};
        for (const BillingPurchase& purchase : unfinished)
            json["unfinished"].push_back({{"transaction", purchase.TransactionId},
                                          {"product", purchase.ProductId},
                                          {"payload", purchase.Payload}});
        return Files::Write(Path(), json.dump(2));
    }

private:
    static std::string Path() { return Files::HomeFolder() + "/store.json"; }
};

BillingProduct Offer(const std::string& productId)
{
    const SalesData& sales = SalesData::Instance();
    const std::string price = sales.DefaultPrices.at(productId);
    // The price is what follows the last space: "USD 4.99" gives "4.99". Without a space `rfind`
    // returns `npos`, which plus 1 is 0, and the whole text is kept.
    return {.Currency = "USD",
            .Identifier = productId,
            .Price = price.substr(price.rfind(' ') + 1),
            .Title = Texts::Get(sales.FindBundle(productId) ? "StoreBundle" : "StoreCoins")};
}

}  // namespace

void DevelopmentStore::InitializeBilling()
{
    Later([this] { OnInitializeResult(true, ""); });
}

void DevelopmentStore::QueryInventory(const std::vector<std::string>& productIds)
{
    Later([this, productIds] {
        std::vector<BillingProduct> products;
        for (const std::string& id : productIds)
            products.push_back(Offer(id));
        OnQueryInventoryResult(true, products);
    });
}

void DevelopmentStore::StartPurchase(const std::string& productId, const std::string& payload)
{
    Later([=, this] {
        ask(Offer(productId), [=, this](StoreSheet::Answer answer) { Answer(answer, productId, payload); });
    });
}

void DevelopmentStore::Answer(StoreSheet::Answer answer, const std::string& productId, const std::string& payload)
{
    if (answer == StoreSheet::Answer::Bought) {
        Books books;
        BillingPurchase purchase{books.NextId(), productId, payload};
        books.unfinished.push_back(purchase);
        // When the file can't be written this falls through to the failure below, since such a
        // purchase couldn't be delivered again after a restart.
        if (books.Keep()) return Later([this, purchase] { OnPurchaseSuccess(purchase); });
    }
    bool cancelled = answer == StoreSheet::Answer::Cancelled;
    BillingFailure failure{.Code = cancelled ? ErrorCode::UserCancelled : ErrorCode::UnknownError,
                           .Message = cancelled ? "cancelled" : "the payment failed",
                           .ProductId = productId};
    Later([this, failure] { OnPurchaseFail(failure); });
}

void DevelopmentStore::ConsumePurchase(const std::string& transactionId)
{
    Books books;
    std::erase_if(books.unfinished, [&](const auto& purchase) { return purchase.TransactionId == transactionId; });
    books.Keep();
}

void DevelopmentStore::RetryPurchases()
{
    Later([this] {
        // The books are read once, before the first report, so a listener that completes its
        // purchase at once rewrites the file without disturbing this loop. The file holds no
        // `Retry`, hence it is set on each copy.
        for (BillingPurchase purchase : Books().unfinished) {
            purchase.Retry = true;
            OnPurchaseSuccess(purchase);
        }
    });
}

}  // namespace game
