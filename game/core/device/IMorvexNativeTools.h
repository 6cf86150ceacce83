#pragma once
#include <functional>
#include <string>

namespace game {

class CloudService;

/// What the device's own system does for the game. No call reports a failure; what a device can't do is left out.
class IMorvexNativeTools {
public:
    virtual ~IMorvexNativeTools() = default;

    /// Null before `StartCloudService`.
    virtual CloudService* GetCloudService() = 0;
    virtual bool ForceUpdateMessageWasDisplayingBefore() const = 0;
    /// Where the game's private files go.
    virtual std::string GetPrivateFolder() const = 0;
    /// One with the same id is replaced. The delay is in seconds.
    virtual void CreateLocalNotification(int id, int delay, const std::string& message, const std::string& title,
                                         bool useSound, bool useVibration) = 0;
    virtual void CancelNotifications() = 0;
    virtual void ShowForceUpdateMessage() = 0;
    virtual void CancelForceUpdateMessage() = 0;
    virtual void ShowNativeForceUpdateMessage(const std::string& title, const std::string& message,
                                              const std::string& button, const std::string& url) = 0;
    virtual void CancelNativeForceUpdateMessage() = 0;
    virtual bool CanShowNativeReviewPopup() = 0;
    /// Whether it was shown.
    virtual bool ShowNativeReviewPopup() = 0;
    virtual void StartTraceroute(const std::string& hostname) = 0;
    virtual void StartCloudService() = 0;
    /// A text that a reinstalled game finds again. The answer comes later or never.
    virtual void ReadDataFromCloud(const std::string& key, std::function<void(const std::string&)> callback) = 0;
    virtual void WriteDataToCloud(const std::string& key, const std::string& value) = 0;
    virtual void ShowConsentPopup(const std::string& title, const std::string& content, const std::string& accept,
                                  const std::string& terms, const std::string& privacy, const std::string& privacyUrl,
                                  const std::string& termsUrl) = 0;
    virtual void HideNativePopup() = 0;
};

}  // namespace game
