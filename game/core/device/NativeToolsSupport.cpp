/*
 * Implements the device functions that need no call into the operating system. A proxy object
 * lives in the scene as long as this class does, the cloud service is made on request, and dialogs
 * go to the hooks in `NativeDialogs`. A hook that isn't set turns its request into nothing.
 * `forceUpdateShown` links showing the update message with cancelling it.
 */
#include "game/core/device/NativeToolsSupport.h"

#include "engine/files/Files.h"
#include "engine/scene/Object.h"
#include "game/core/account/CloudService.h"
#include "game/core/device/AndroidMorvexNativeTools.h"
#include "game/core/outward/NativeDialogs.h"

namespace game {

NativeToolsSupport::NativeToolsSupport() : proxy(Object::Create("NativeSupportToolProxy"))
{
    proxy->KeepAcrossScenes();
    proxy->Add<AndroidMorvexNativeToolsCallbacks>();
}

NativeToolsSupport::~NativeToolsSupport()
{
    if (proxy) proxy->Destroy();
}

std::string NativeToolsSupport::GetPrivateFolder() const
{
    return Files::HomeFolder();
}

void NativeToolsSupport::ShowForceUpdateMessage()
{
    // Set even when no hook is there, so `ForceUpdateMessageWasDisplayingBefore` tells of the
    // request, not of a visible dialog.
    forceUpdateShown = true;
    if (NativeDialogs::showForceUpdate) NativeDialogs::showForceUpdate();
}

void NativeToolsSupport::CancelForceUpdateMessage()
{
    // A second cancel ends here, so the hide hook runs once for each message.
    if (!forceUpdateShown) return;
    forceUpdateShown = false;
    CancelNativeForceUpdateMessage();
    if (NativeDialogs::hideForceUpdate) NativeDialogs::hideForceUpdate();
}

void NativeToolsSupport::StartCloudService()
{
    if (!cloudService) cloudService = std::make_unique<CloudService>();
}

void NativeToolsSupport::ShowConsentPopup(const std::string& title, const std::string& content,
                                          const std::string& accept, const std::string& terms,
                                          const std::string& privacy, const std::string& privacyUrl,
                                          const std::string& termsUrl)
{
    if (NativeDialogs::showConsent)
        NativeDialogs::showConsent({title, content, accept, terms, privacy, privacyUrl, termsUrl});
}

}  // namespace game
