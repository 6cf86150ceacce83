/*
 * Receives the plug-in's messages, splits them into fields and passes these on to the matching
 * On... member of the proxy. An unreadable result still gets passed on, as a failure, so that
 * whoever waits for it isn't left hanging; an unreadable log message is dropped.
 */
#include "game/shop/native/NativeBillingProxy.h"

#include "engine/core/Log.h"
#include "game/core/TextParts.h"

namespace game {

namespace {

/// The fields of a message. Those that are missing read as empty, and `isWhole` tells of it.
class Reader {
public:
    Reader(const char* call, const std::string& message, std::size_t least)
    {
        auto read = StringHelper::ToObjectsFromStringRepresentation(message);
        // With fewer fields than `least`, none are kept: Text then gives "" and Flag gives false
        // for any index, which the methods below use as their failure values.
        isWhole = read && read->size() >= least;
        if (isWhole)
            fields = *read;
        else
            Log::Error(std::string("Can not parse result of ") + call);
    }
    std::string Text(std::size_t i) const { return i < fields.size() ? fields[i].value_or("") : ""; }
    bool Flag(std::size_t i) const { return LowerCase(Text(i)) == "true"; }
    std::size_t Count() const { return fields.size(); }

    bool isWhole = false;

private:
    StringHelper::Fields fields;
};

}  // namespace

void NativeBillingProxy::NativeCallLog(const std::string& message)
{
    Reader fields(__func__, message, 2);
    if (fields.isWhole) OnLog(fields.Text(0), fields.Flag(1));
}

void NativeBillingProxy::NativeCallInitializeResult(const std::string& message)
{
    Reader fields(__func__, message, 2);
    OnInitializeResult(fields.Flag(0), fields.Text(1));
}

void NativeBillingProxy::NativeCallPurchaseFail(const std::string& message)
{
    Reader fields(__func__, message, 4);
    OnPurchaseFail(
        {StringHelper::ToErrorCodeFromString(fields.Text(0)), fields.Text(1), fields.Text(2), fields.Flag(3)});
}

void NativeBillingProxy::NativeCallPurchaseSuccess(const std::string& message)
{
    Reader fields(__func__, message, 6);
    // Fields 3 and 4 are the receipt and its signature.
    BillingPurchase purchase{fields.Text(0), fields.Text(1), fields.Text(2), fields.Flag(5)};
    // A purchase without a transaction or product id counts as failed, even if the message has all
    // its fields.
    if (fields.isWhole && !purchase.TransactionId.empty() && !purchase.ProductId.empty())
        OnPurchaseSuccess(purchase);
    else
        OnPurchaseFail({.Message = "the store's answer can't be read", .ProductId = purchase.ProductId});
}

void NativeBillingProxy::NativeCallQueryInventoryResult(const std::string& message)
{
    Reader fields(__func__, message, 1);
    std::vector<BillingProduct> products;
    // After the flag come groups of four: "p", currency, identifier, price. Nine fields give
    // groups at 1 and 5; with seven, the incomplete group at 5 is left out.
    for (std::size_t i = 1; i + 4 <= fields.Count(); i += 4) {
        if (fields.Text(i) != "p") {
            Log::Error("Can not parse the store's list of products");
            // One wrong marker discards the products read so far as well, since the groups can no
            // longer be relied on to line up.
            return OnQueryInventoryResult(false, {});
        }
        products.push_back(
            {.Currency = fields.Text(i + 1), .Identifier = fields.Text(i + 2), .Price = fields.Text(i + 3)});
    }
    OnQueryInventoryResult(fields.Flag(0), products);
}

}  // namespace game
