#pragma once
#include <string>

#include "game/shop/native/StringHelper.h"
#include "game/shop/store/BillingProxy.h"

namespace game {

/// A store that is reached through a plug-in of the phone, which calls the methods below by their names. A message that
/// can't be read ends what it was about without success; none is ever logged, for they hold receipts.
class NativeBillingProxy : public BillingProxy {
public:
    /// What the plug-in has to say to developers, and whether it matters.
    Signal<std::string, bool> OnLog;

    void NativeCallLog(const std::string& message);
    void NativeCallInitializeResult(const std::string& message);
    void NativeCallPurchaseFail(const std::string& message);
    void NativeCallPurchaseSuccess(const std::string& message);
    void NativeCallQueryInventoryResult(const std::string& message);
};

}  // namespace game
