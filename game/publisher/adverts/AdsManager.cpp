/*
 * Keeps full-screen adverts in supply and decides when one may be shown. Start connects the
 * network; from then on its events arrive in Hear, which counts them, pays rewards and orders the
 * next load, so each advert that is hidden or fails leads to another Load. Requests from the game
 * come in through ShowInterstitialAd and ShowRewardedAds, which share two cool-down times measured
 * on the game clock. Loads and delayed shows run as tasks with the app's lifetime.
 */
#include "game/publisher/adverts/AdsManager.h"

#include <openssl/evp.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "game/core/developer/DebugManager.h"
#include "game/core/identity/Settings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/publisher/adverts/AdvertCounters.h"
#include "game/publisher/engagement/AnalyticsManager.h"
#include "game/publisher/engagement/Engagement.h"
#include "game/publisher/records/DataSaveManager.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::BrelmAnalytics> Tell;
// Seconds before a first load, and before a new one once an advert is hidden or could not be
// displayed. Failed loads wait by their own rule in LoadFailed.
constexpr double BetweenAdverts = 1;

/// Tells players apart. The device's id itself is nobody's business: the player logs in with it.
std::string HashOf(const std::string& id)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(id.data(), id.size(), digest, &length, EVP_sha256(), nullptr)) return "";
    std::string hash;
    for (unsigned i = 0; i < length; ++i) {
        // High half of the byte first: 0xA3 becomes "a3". The 32 bytes of SHA-256 thus give 64
        // characters.
        hash += "0123456789abcdef"[digest[i] >> 4];
        hash += "0123456789abcdef"[digest[i] & 15];
    }
    return hash;
}

std::string UnitOf(AdvertFormat format)
{
    // In the order of AdvertFormat, whose value is the index. A new format needs its name here at
    // the same place.
    static constexpr const char* Names[] = {"RewardedAdvertUnit", "InterstitialAdvertUnit", "BannerAdvertUnit",
                                            "RectangleAdvertUnit"};
    return Settings::Get(Names[int(format)], "");
}

}  // namespace

void AdsManager::Start(std::unique_ptr<IAdvertNetwork> advertNetwork)
{
    if (network) return;
    network = std::move(advertNetwork);
    if (Settings::Get("ConsoleBesideAdverts", "on") == "off") Log::SetConsole(false);
    // Listening comes before Start because a network may answer at once: HouseAdverts calls
    // `started` inside Start, and its Load raises Loaded before it returns.
    network->Happened.Listen([this](const AdvertEvent& event) { Hear(event); });
    network->Start(
        {Settings::Get("AdvertKey", ""), HashOf(Device::UniqueId()), Settings::Get("AdvertEnvironment", "production")},
        [this] { SetUpFormats(); });
}

void AdsManager::SetUpFormats()
{
    DebugManager::Note("Adverts can be loaded");
    for (AdvertFormat format : {AdvertFormat::Rewarded, AdvertFormat::Interstitial})
        Task(Load(format, BetweenAdverts), true, LifeTime::App);
    for (AdvertFormat format : {AdvertFormat::Banner, AdvertFormat::MediumRectangle})
        network->Load(format, UnitOf(format));
}

Routine AdsManager::Load(AdvertFormat format, double delay)
{
    co_await Seconds{delay};
    network->Load(format, UnitOf(format));
}

bool AdsManager::IsReady() const
{
    return network && network->IsLoaded(AdvertFormat::Rewarded);
}

bool AdsManager::CanShowRewardedAds() const
{
    // Only the video's own cool-down counts here. An interstitial shown a moment ago does not hold
    // back a video the player asks for.
    return IsReady() && Clock::Time() >= rewardVideoBlockedUntil;
}

void AdsManager::ShowInterstitialAd()
{
    const double now = Clock::Time();
    // A video holds back interstitials too, hence the later of both times. With a video begun at
    // 100 and an interstitial asked for at 30, the limits are 160 and 120, so the next
    // interstitial can come at 160.
    if (!network || LevelHelper::Instance().GetHighestLevelUserWon() <= AdvertLink::LevelsWithout ||
        AdvertLink::AreRemoved() || now < std::max(fullScreenBlockedUntil, rewardVideoBlockedUntil))
        return;
    Tell("-------Show Interstitial--------");
    // The cool-down begins with the request, even if ShowSoon then finds the player paying or no
    // advert loaded.
    fullScreenBlockedUntil = now + FullScreenCoolTime;
    Task(ShowSoon(), true, LifeTime::App);
    Engagement::Instance().TenjinTrackEvent("ShowInterstitialAd", false);
}

Routine AdsManager::ShowSoon()
{
    co_await Seconds{0.3};
    if (PurchaseLink::isPaying()) co_return;  // he was quick: the store comes first
    if (network->IsLoaded(AdvertFormat::Interstitial))
        network->Show(AdvertFormat::Interstitial);
    else
        DebugManager::Note("No interstitial is ready");
    AnalyticsManager::Event("ShowInterstitialAd");
}

void AdsManager::ShowRewardedAds(AdCallBack rewarded)
{
    AnalyticsManager::Event("ClickToShowVideo");
    Tell("ClickToShowVideo");
    if (!CanShowRewardedAds()) {
        DebugManager::Note("Rewarded ads no fill");
        AnalyticsManager::Event("VideoNoFill");
        return;
    }
    // Callback and cool-down are set before Show, since a network may raise its events from inside
    // that call.
    RewardedAdCompleted = std::move(rewarded);
    rewardVideoBlockedUntil = Clock::Time() + RewardVideoCoolTime;
    network->Show(AdvertFormat::Rewarded);
    AnalyticsManager::Event("ShowRewardedAds");
}

void AdsManager::Hear(const AdvertEvent& event)
{
    switch (event.What) {
        case AdvertEvent::Loaded:
            retryAttempts[std::size_t(event.Format)] = 0;
            if (event.Format == AdvertFormat::Rewarded) DebugManager::Note("A rewarded video is ready");
            break;
        case AdvertEvent::LoadFailed:
            return LoadFailed(event);
        case AdvertEvent::Displayed:
            return Displayed(event.Format);
        case AdvertEvent::Clicked:
            return Clicked(event.Format);
        case AdvertEvent::Rewarded:
            return Rewarded(event);
        case AdvertEvent::DisplayFailed:
        case AdvertEvent::Hidden:
            // Either way the loaded advert counts as used up, so another is fetched.
            Task(Load(event.Format, BetweenAdverts), true, LifeTime::App);
            break;
    }
}

void AdsManager::LoadFailed(const AdvertEvent& event)
{
    constexpr int LongestWait = 6;  // as a power of 2
    int& attempts = retryAttempts[std::size_t(event.Format)];
    ++attempts;
    if (event.Format == AdvertFormat::Rewarded) DebugManager::Note(event.Text);
    // The wait doubles with each failure in a row: 2, 4, 8 seconds and so on, up to 64 from the
    // sixth on. A Loaded event sets the count back to 0.
    Task(Load(event.Format, std::exp2(std::min(LongestWait, attempts))), true, LifeTime::App);
}

void AdsManager::Displayed(AdvertFormat format)
{
    if (format == AdvertFormat::Rewarded) {
        AdvertCounters::RewardedAdsPlayCount.Raise();
        DataSaveManager::Instance().PlayRewardedAds();
    } else {
        AdvertCounters::InterstitialAdsPlayCount.Raise();
        DataSaveManager::Instance().PlayInterstitalAds();
    }
}

void AdsManager::Clicked(AdvertFormat format)
{
    if (format == AdvertFormat::Rewarded) AdvertCounters::RewardedAdsClickCount.Raise();
    if (format == AdvertFormat::Interstitial) AdvertCounters::InterstitialAdsClickCount.Raise();
    if (format == AdvertFormat::Banner) AdvertCounters::BannerAdsClickCount.Raise();
}

void AdsManager::Rewarded(const AdvertEvent& event)
{
    Tell("Rewarded user: {0} {1}", event.Amount, event.Text);
    // The callback is taken out before it is called, so a second Rewarded event for the same video
    // pays nothing, and the callback itself may ask for a new video.
    if (AdCallBack rewarded = std::exchange(RewardedAdCompleted, nullptr)) rewarded();
}

}  // namespace game
