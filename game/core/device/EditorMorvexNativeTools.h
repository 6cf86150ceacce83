/*
 * Overrides the calls that need a phone's system with ones that log; the remaining services come
 * from `NativeToolsSupport`.
 */
#pragma once
#include "engine/routines/Routine.h"
#include "game/core/device/NativeToolsSupport.h"

namespace game {

/// On a developer's machine: logs what a phone would do. The cloud is there and empty.
class EditorMorvexNativeTools : public NativeToolsSupport {
public:
    void CreateLocalNotification(int id, int delay, const std::string& message, const std::string& title, bool useSound,
                                 bool useVibration) override;
    void CancelNotifications() override;
    void ShowNativeForceUpdateMessage(const std::string& title, const std::string& message, const std::string& button,
                                      const std::string& url) override;
    void CancelNativeForceUpdateMessage() override;
    bool CanShowNativeReviewPopup() override;
    // Gives the answer of `CanShowNativeReviewPopup`, which is false here.
    bool ShowNativeReviewPopup() override;
    void StartTraceroute(const std::string& hostname) override;
    // The key has no influence on the answer, and `callback` may be empty.
    void ReadDataFromCloud(const std::string& key, std::function<void(const std::string&)> callback) override;
    void WriteDataToCloud(const std::string& key, const std::string& value) override;

private:
    // Static, so a wait under way doesn't use this object, which `MorvexNativeTools::Set` may
    // replace meanwhile.
    static Routine WaitAndResponseBack(std::function<void(const std::string&)> callback);
};

}  // namespace game
