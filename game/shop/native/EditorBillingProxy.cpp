/*
 * Simulates a store without a phone. Each request is logged, and those that expect a result get a
 * message in the plug-in's own format after a delay, so the parsing in NativeBillingProxy runs as
 * it would with a real store.
 */
#include "game/shop/native/EditorBillingProxy.h"

#include "game/core/identity/ShortGuid.h"

namespace game {

void EditorBillingProxy::InitializeBilling()
{
    Tell("EditiorBillingProxy InitializeBilling. Fake wait: 2s", false);
    // The second field is absent and reads as an empty text, but has to be sent: the receiver asks
    // for two.
    Answer(2, &NativeBillingProxy::NativeCallInitializeResult, {"True", std::nullopt});
    answers.After(2, [this] { Tell("Editor Proxy Initialized.", false); });
}

void EditorBillingProxy::QueryInventory(const std::vector<std::string>& productIds)
{
    Tell("EditiorBillingProxy queries inventory. Fake wait: 2s", false);
    StringHelper::Fields fields{"True"};
    for (const std::string& id : productIds) {
        // The size grows from 1 by 4 per product, so it gives 1, 5, 9 and the prices 10, 20, 30.
        std::string price = std::to_string(10 * (fields.size() / 4) + 10);
        fields.insert(fields.end(), {"p", "EUR", id, price});
    }
    Answer(2, &NativeBillingProxy::NativeCallQueryInventoryResult, fields);
}

void EditorBillingProxy::StartPurchase(const std::string& productId, const std::string& payload)
{
    Tell("EditiorBillingProxy StartPurchase. Fake wait: 3s", true);
    // Six fields, as the receiver demands; the new id gives each purchase its own transaction.
    Answer(3, &NativeBillingProxy::NativeCallPurchaseSuccess,
           {ShortGuid::Hyphenated(ShortGuid::NewGuid()), productId, payload, "editorinfo", "signatureInfo", "False"});
}

void EditorBillingProxy::ConsumePurchase(const std::string&)
{
    Tell("EditorBillingProxy ConsumePurchase applied.", true);
}

void EditorBillingProxy::RetryPurchases()
{
    Tell("EditiorBillingProxy RetryPurchases. Fake wait: 3s", false);
    Answer(3, &NativeBillingProxy::NativeCallPurchaseSuccess,
           {"someOldTransactionId", "someOldProductId", "someOldPayLoad", "editorinfo", "signatureInfo", "True"});
}

void EditorBillingProxy::Tell(const std::string& text, bool matters)
{
    NativeCallLog(StringHelper::ToStringRepresentation({text, matters ? "True" : "False"}));
}

void EditorBillingProxy::Answer(double seconds, Entry entry, const StringHelper::Fields& fields)
{
    // The message is packed now, because `fields` is a reference that may be gone when the delay
    // ends.
    answers.After(seconds,
                  [this, entry, message = StringHelper::ToStringRepresentation(fields)] { (this->*entry)(message); });
}

}  // namespace game
