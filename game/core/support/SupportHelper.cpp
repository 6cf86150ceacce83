/*
 * Connects the game to an installed support service and tells the staff who the player is.
 * `Install` takes the service, the calls here go out through it, and its answers arrive at a
 * `HelpshiftCallbacks` component on an object of its own. Without a service the requests do
 * nothing, but the push token and the unread count are still kept. The log's name lies in the
 * device's preferences and ties the player's record to the uploaded file.
 */
#include "game/core/support/SupportHelper.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Object.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/Settings.h"
#include "game/core/identity/ShortGuid.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/Stored.h"
#include "game/core/support/HelpshiftCallbacks.h"
#include "game/core/support/SupportSdk.h"

namespace game {

namespace {

// Cleared by nothing but a wipe, so it outlives a change of the account. Reads as empty when
// absent.
Stored<std::string> storedCountry{Constants::Country};

}  // namespace

SupportHelper::SupportHelper()
{
    Object& proxy = Object::Create("SupportHelperProxy");
    // Answers may come in any scene, so their receiver must not go away with the one it was made
    // in.
    proxy.KeepAcrossScenes();
    callbacks = proxy.Add<HelpshiftCallbacks>();
}

SupportHelper::~SupportHelper()
{
    if (callbacks) callbacks->GetObject().Destroy();
}

void SupportHelper::ProcessFeatureFlag(bool enabled)
{
    Instance().IsHelpshiftEnabledByBackend = enabled;
    // Switching on only records the flag; a service still has to come through `Install`.
    if (!enabled) Instance().DisableHelpshift();
}

void SupportHelper::DisableHelpshift()
{
    // The order matters: quitting sets the count to 0, so the display then shows nothing unread,
    // and the service must still exist to be told to quit.
    QuitHelpshift();
    UpdateMapSettingsDisplay();
    helpshift.reset();
}

void SupportHelper::QuitHelpshift()
{
    // Comes before the check, so the count is cleared even when no service is installed.
    HelpshiftUnreadMessageCount = 0;
    if (!helpshift) return;
    helpshift->Quit();
    LogManager::Debug(LogTags::Support, "Helpshift resources cleared.");
}

void SupportHelper::Install(std::unique_ptr<SupportSdk> sdk)
{
    helpshift = std::move(sdk);
    // Passes on a token that arrived before the service did. The token also outlasts
    // `DisableHelpshift`, so a service installed later gets it too.
    if (helpshift && !pushToken.empty()) helpshift->RegisterDeviceToken(pushToken);
}

void SupportHelper::RequestHelpshiftUnreadMessageCount()
{
    if (helpshift) helpshift->RequestUnreadMessageCount();
}

void SupportHelper::RegisterPushTokenToHelpshift(const std::string& token)
{
    if (token.empty()) return;
    pushToken = token;
    if (!helpshift) return;
    helpshift->RegisterDeviceToken(token);
    LogManager::Debug(LogTags::Support, "Helpshift device token is registered.");
}

void SupportHelper::ShowHelpshift()
{
    if (!helpshift) return;
    const std::string name = GetPlayerNickName();
    helpshift->Login(std::to_string(UserIdHelper::Instance().UserId()), name);
    helpshift->SetName(name);
    // Must come before `PlayerRecord`, which puts the log's name into its link. A name that is
    // already there is kept, so reopening the window still points to the same log.
    if (LogFileName().empty()) SetLogFileName(ShortGuid::Hyphenated(ShortGuid::NewGuid()));
    const nlohmann::ordered_json options = {{"gotoConversationAfterContactUs", "yes"},
                                            {"showSearchOnNewConversation", "yes"},
                                            {"showConversationResolutionQuestion", "no"},
                                            {"enableTypingIndicator", "yes"},
                                            {"requireEmail", "no"},
                                            {"hs-custom-metadata", PlayerRecord()}};
    LogManager::Debug(LogTags::Support, "Helpshift window showed with unread message count = {0}",
                      HelpshiftUnreadMessageCount);
    // With 2 unread answers the player lands in the conversation; with 0, in the help centre.
    if (HelpshiftUnreadMessageCount <= 0)
        helpshift->ShowHelpCentre(options);
    else
        helpshift->ShowConversation(options);
}

void SupportHelper::CheckIfConversationActive()
{
    // A failure of the service is only logged and doesn't reach the caller. The answer itself
    // comes later, through `didCheckIfConversationActive`.
    try {
        if (helpshift) helpshift->CheckIfConversationActive();
    } catch (const std::exception& e) {
        LogManager::Debug(LogTags::Support, "Exception on CheckIfConversationActive: {0}", e);
    }
}

void SupportHelper::UpdateMapSettingsDisplay() const
{
    if (showOnMap) showOnMap(HelpshiftUnreadMessageCount > 0);
}

std::string SupportHelper::GetPlayerNickName()
{
    const std::string& name = UserIdHelper::Instance().NickName();
    return name.empty() ? DefaultPlayerName : name;
}

nlohmann::ordered_json SupportHelper::PlayerRecord()
{
    auto& user = UserIdHelper::Instance();
    const std::string id = std::to_string(user.UserId()), team = std::to_string(user.TeamId());
    const std::string backOffice = Settings::Get("BackOffice", "https://localhost");
    const std::string country = storedCountry;
    // The level is the one being played, not the last one won: 41 won gives 42. A team id of 0
    // means no team and gives "N/A".
    return {{"User", id + " - " + backOffice + "/admin/users/" + id},
            {"Team", user.TeamId() == 0 ? "N/A" : user.TeamName() + " - " + backOffice + "/admin/teams/" + team},
            {"Level", LevelHelper::Instance().GetHighestLevelUserWon() + 1},
            {"Location", country.empty() ? Constants::Local : country},
            {"Coins", InventoryHelper::Instance().GetItemAmount(InventoryItemType::Coins)},
            {"Paying User", user.IsPaidUser},
            {"Log File", Settings::Get("LogViewer", "https://localhost") + "/logger/index.php?userId=" + id +
                             "&filename=" + LogFileName()}};
}

std::string SupportHelper::LogFileName()
{
    return Preferences::GetString(PlayerPrefsKeys::LAST_LOG_FILE);
}

void SupportHelper::SetLogFileName(const std::string& name)
{
    // An empty name removes the key rather than storing an empty text.
    if (name.empty())
        Preferences::Delete(PlayerPrefsKeys::LAST_LOG_FILE);
    else
        Preferences::Set(PlayerPrefsKeys::LAST_LOG_FILE, name);
}

}  // namespace game
