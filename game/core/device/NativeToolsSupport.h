#pragma once
#include <memory>

#include "engine/core/Ref.h"
#include "game/Prelude.h"
#include "game/core/device/IMorvexNativeTools.h"

namespace engine {
class Object;
}

namespace game {

/// What all devices have in common. By itself it can do nothing of what needs the device's system.
class NativeToolsSupport : public IMorvexNativeTools {
public:
    NativeToolsSupport();
    ~NativeToolsSupport() override;

    CloudService* GetCloudService() override { return cloudService.get(); }
    bool ForceUpdateMessageWasDisplayingBefore() const override { return forceUpdateShown; }
    std::string GetPrivateFolder() const override;
    void CreateLocalNotification(int, int, const std::string&, const std::string&, bool, bool) override {}
    void CancelNotifications() override {}
    void ShowForceUpdateMessage() override;
    void CancelForceUpdateMessage() override;
    void ShowNativeForceUpdateMessage(const std::string&, const std::string&, const std::string&,
                                      const std::string&) override
    {
    }
    void CancelNativeForceUpdateMessage() override {}
    bool CanShowNativeReviewPopup() override { return false; }
    bool ShowNativeReviewPopup() override { return false; }
    void StartTraceroute(const std::string&) override {}
    void StartCloudService() override;
    void ReadDataFromCloud(const std::string&, std::function<void(const std::string&)>) override {}
    void WriteDataToCloud(const std::string&, const std::string&) override {}
    /// A dialog of the game.
    void ShowConsentPopup(const std::string& title, const std::string& content, const std::string& accept,
                          const std::string& terms, const std::string& privacy, const std::string& privacyUrl,
                          const std::string& termsUrl) override;
    /// The game's own dialog can stay.
    void HideNativePopup() override {}

private:
    /// "NativeSupportToolProxy": what the device's system addresses its answers to.
    Ref<Object> proxy;
    std::unique_ptr<CloudService> cloudService;
    bool forceUpdateShown = false;
};

}  // namespace game
