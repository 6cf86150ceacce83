#pragma once
#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/core/Ref.h"
#include "game/Prelude.h"
#include "game/core/Service.h"

namespace game {

class SupportSdk;
class HelpshiftCallbacks;

/// The game's side of an outside support service. Without one installed nothing here does anything, and the settings
/// offer the game's own support ticket instead.
class SupportHelper : public Service<SupportHelper> {
public:
    static constexpr const char* DefaultPlayerName = "Player";

    /// The backend's switch.
    bool IsHelpshiftEnabledByBackend = false;
    /// Answers of the staff that the player hasn't read.
    int HelpshiftUnreadMessageCount = 0;
    /// The map's settings button shows whether there are unread answers.
    static inline Slot<void(bool unread)> showOnMap;

    SupportHelper();
    ~SupportHelper();

    static void ProcessFeatureFlag(bool enabled);
    void DisableHelpshift();
    void QuitHelpshift();
    /// There is no service to install yet.
    void TryToInstallHelpshift() {}
    void Install(std::unique_ptr<SupportSdk> sdk);
    bool IsHelpshiftInstalled() const { return bool(helpshift); }

    void RequestHelpshiftUnreadMessageCount();
    void RegisterPushTokenToHelpshift(const std::string& token);
    void ShowHelpshift();
    void CheckIfConversationActive();
    void UpdateMapSettingsDisplay() const;

    static std::string GetPlayerNickName();
    /// What the staff sees of the player.
    static nlohmann::ordered_json PlayerRecord();

    /// Names the player's log file for the staff; empty when there is none.
    static std::string LogFileName();
    static void SetLogFileName(const std::string& name);

private:
    std::unique_ptr<SupportSdk> helpshift;
    std::string pushToken;
    Ref<HelpshiftCallbacks> callbacks;
};

}  // namespace game
