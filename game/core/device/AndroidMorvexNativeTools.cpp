/*
 * Hands on the phone system's answers: backup data to the function set in `OnRead`, and consent
 * popup events to `ConsentHelper`.
 */
#include "game/core/device/AndroidMorvexNativeTools.h"

#include "game/core/account/ConsentHelper.h"

namespace game {

void AndroidMorvexNativeToolsCallbacks::OnBackupRestore(const std::string& data)
{
    // Without a receiver the data is dropped.
    if (OnRead) OnRead(data);
}

void AndroidMorvexNativeToolsCallbacks::OnAcceptConsentPopup(const std::string&)
{
    ConsentHelper::OnAcceptConsentPopup();
}

void AndroidMorvexNativeToolsCallbacks::OnTapConsentPopup(const std::string&)
{
    ConsentHelper::OnTapConsentPopup();
}

}  // namespace game
