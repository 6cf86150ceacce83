/*
 * Decides when the attribution partner starts and which milestone events it gets. RemoteConfig may
 * replace the thresholds and then tries to start the partner; passing levels tries again until
 * enough are won. Milestones go through EventTrack, which keeps a preference under each event's
 * name so that it is handled once. From a certain level on, sending also depends on the saved data
 * and the version. For players from a campaign, certain levels save a summary to LeanCloud.
 */
#include "game/publisher/engagement/Engagement.h"

#include <charconv>
#include <nlohmann/json.hpp>
#include <optional>
#include <sstream>
#include <vector>

#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "engine/network/Http.h"
#include "game/core/developer/DebugManager.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/Settings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/publisher/partners/Partners.h"
#include "game/publisher/records/DataSaveManager.h"
#include "game/publisher/records/LeanCloudMgr.h"

namespace game {

namespace {

constexpr int EngagementFromLevel = 90;

int WonLevel()
{
    return LevelHelper::Instance().GetHighestLevelUserWon();
}

// Accepts a whole text that is one int: "12" gives 12, while "", "1.2", " 12" and numbers too
// large for int give nothing.
std::optional<int> ToNumber(std::string_view text)
{
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

/// A version that is no number is none that is new enough.
int VersionNumber()
{
    return ToNumber(Settings::Get("ApplicationVersion", Constants::ApplicationVersion)).value_or(0);
}

}  // namespace

void Engagement::InitAppsFlyerSDK()
{
    // Too few won levels leave the flag unset, so a later call can still start it.
    if (firebaseInitialized || WonLevel() < initSDKLevel) return;
    if (Partners::Attribution)
        Partners::Attribution->Start(Settings::Get("AttributionKey", ""), Settings::Get("AttributionApplication", ""));
    DebugManager::Note("Attribution started");
    // Set even without a partner, so milestones are still marked and noted then.
    firebaseInitialized = true;
}

void Engagement::OnLevelPass()
{
    InitAppsFlyerSDK();
    LogManager::Debug(LogTags::BrelmAnalytics, "OnLevelPass, {0}", WonLevel());
    DataSaveManager::Instance().PassLevel(WonLevel());
    LeanCloudMgr::PassLevel();
}

void Engagement::PassMilestone(int level)
{
    constexpr int Interval = 10;
    // Level 20 goes on, 25 stops here, and so does a level already recorded as evented.
    if (level % Interval != 0 || DataSaveManager::Instance().Evented(level)) return;
    InitAppsFlyerSDK();
    // Leaves before EventTrack, which would mark the events as handled although nothing had
    // started.
    if (!firebaseInitialized) return;
    EventTrack("Level_" + std::to_string(level));
    EventTrack("pass_level_" + std::to_string(level));
}

void Engagement::EventTrack(const std::string& eventName)
{
    if (Preferences::GetInt(eventName) != 0) return;
    // Marked before the checks below, so an event that they hold back is not tried again.
    Preferences::Set(eventName, 1);
    if (!Preferences::GetString("CampaignId").empty()) Engage();
    // Below 90 won levels the event goes out regardless; from 90 on it needs IsEngaged.
    if (WonLevel() >= EngagementFromLevel && !IsEngaged()) return;
    if (Partners::Attribution) Partners::Attribution->Send(eventName, "1");
    DebugManager::Note("Send Event---" + eventName);
}

bool Engagement::IsEngaged() const
{
    return DataSaveManager::Instance().CanEngaged() && VersionNumber() >= engageVersionCode;
}

void Engagement::TenjinTrackEvent(const std::string& eventName, bool isOnlyOnce)
{
    if (firebaseInitialized && !(isOnlyOnce && Preferences::GetInt(eventName) > 0)) Preferences::Set(eventName, 1);
}

void Engagement::Engage()
{
    const std::string media = Preferences::GetString("Media");
    const int level = WonLevel();
    // The longer name is tested first because it contains the shorter: "adaction2" means level
    // 120, "adaction" 150, and other media 150 or 180. The comparison is exact, so a call at level
    // 151 saves nothing.
    const bool isTime = media.find("adaction2") != media.npos  ? level == 120
                        : media.find("adaction") != media.npos ? level == 150
                                                               : level == 150 || level == 180;
    if (isTime) SendEngageEvent();
}

void Engagement::SendEngageEvent()
{
    const PlayerData& data = DataSaveManager::Instance().Data();
    LeanCloudMgr::Save("EngageEvent", {{"rewarded_show", data.RewardedCount},
                                       {"interstitial_show", data.InterCount},
                                       {"media", Preferences::GetString("Media")},
                                       {"campaign_id", Preferences::GetString("CampaignId")},
                                       {"campaign", Preferences::GetString("Campaign")},
                                       {"total_fail", data.FailCount},
                                       {"gold", InventoryHelper::Instance().CachedCoin()},
                                       {"purchase", data.PurchaseAmount}});
}

void Engagement::RemoteConfig()
{
    const std::string address = Settings::Get("PublisherAddress", "");
    // Without an https address nothing is downloaded, and the start is tried with the present
    // threshold.
    if (!address.starts_with("https://")) return InitAppsFlyerSDK();
    // The reply uses this object, which therefore has to live until it arrives.
    Http::Send({.url = address + "dazzrow_ios.txt", .mostBytes = 1000}, [this](const HttpReply& reply) {
        if (reply.Ok())
            ReadConfig(reply.body);
        else
            Log::Error("Download failed  " + reply.error);
        // Comes after ReadConfig so that a new initSDKLevel already counts; after a failed
        // download the old one applies.
        InitAppsFlyerSDK();
    });
}

// Expects three whole numbers, as in "10|5|7", which sets the start level to 10, the move value to
// 5 and the version to 7.
void Engagement::ReadConfig(const std::string& text)
{
    std::vector<int> values;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, '|');) {
        // Trims the end, so "7\r\n" reads as 7. For a blank part npos + 1 wraps to 0, leaving an
        // empty text that is refused.
        auto value = ToNumber(std::string_view(part).substr(0, part.find_last_not_of(" \r\n") + 1));
        if (!value) return Log::Error("The publisher's values can't be read");
        values.push_back(*value);
    }
    // The members are assigned only after this check, so bad text changes none of them.
    if (values.size() != 3) return Log::Error("The publisher's values can't be read");
    initSDKLevel = values[0];
    tmpMove = values[1];
    engageVersionCode = values[2];
    DebugManager::Note("initSDKLevel  " + std::to_string(initSDKLevel) + "  move = " + std::to_string(tmpMove) +
                       "  version = " + std::to_string(engageVersionCode));
    DebugManager::Note(VersionNumber() < engageVersionCode ? "Version too low!!!" : "Version good!!!");
}

}  // namespace game
