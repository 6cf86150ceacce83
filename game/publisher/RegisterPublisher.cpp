/*
 * Connects the publisher's side to the rest of the game by filling in hooks and adding listeners,
 * so that board, dialogs and purchases reach adverts and reports through the link classes. The
 * advert hooks look up AdsManager at each call, so they can be set before it has a network. That
 * network is handed over only in the Analytics start step; until then an interstitial that is
 * asked for is dropped and no video counts as ready.
 */
#include "game/publisher/RegisterPublisher.h"

#include "engine/core/Random.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelResult.h"
#include "game/core/PerStart.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/publisher/adverts/AdsManager.h"
#include "game/publisher/adverts/HouseAdverts.h"
#include "game/publisher/analytics/AdjustHelper.h"
#include "game/publisher/engagement/AnalyticsManager.h"
#include "game/publisher/engagement/CheckInternet.h"
#include "game/publisher/engagement/Engagement.h"
#include "game/publisher/engagement/FacebookEvents.h"
#include "game/publisher/partners/DevelopmentPartners.h"
#include "game/publisher/records/DataSaveManager.h"
#include "game/publisher/records/LeanCloudMgr.h"
#include "game/shell/GameLinks.h"
#include "game/shell/start/StartSteps.h"

namespace game {

namespace {

struct LevelReports : ILevelListener {
    void LevelCompleted(const LevelResult& result) override
    {
        if (result.IsLevelTest) return;
        // A level with IsClLevel set passes no milestone, yet it still counts for OnLevelPass and
        // as a finished level.
        if (!result.IsClLevel) Engagement::Instance().PassMilestone(result.LevelNo);
        Engagement::Instance().OnLevelPass();
        AnalyticsManager::LevelFinished();
    }
    void LevelLost(const Level&) override { AnalyticsManager::LevelFaild(); }
};

bool IsAlwaysShown()
{
    return DataSaveManager::Instance().Data().IsCPE;
}

void ConnectAdverts()
{
    AdvertLink::IsAlwaysShown = IsAlwaysShown;
    AdvertLink::ShowInterstitial = [] { AdsManager::Instance().ShowInterstitialAd(); };
    AdvertLink::IsVideoReady = [] { return AdsManager::Instance().CanShowRewardedAds(); };
    AdvertLink::ShowVideo = [](auto rewarded) { AdsManager::Instance().ShowRewardedAds(std::move(rewarded)); };
    GameLinks::BeforeDialogCloses = [] {
        constexpr int InHundred = 19;
        // IsAlwaysShown is tested first, so for other players nothing is drawn. A lucky draw only
        // asks for an interstitial: AdsManager still applies its level limit and cool-downs.
        if (IsAlwaysShown() && Random::Range(0, 100) < InHundred) AdvertLink::ShowInterstitial();
    };
}

}  // namespace

void RegisterPublisher()
{
    // Static, so that both objects are still there after this function has returned.
    static LevelReports levels;
    static PerStart<CheckInternet> internet;
    DevelopmentPartners::Register();
    ConnectAdverts();
    LevelListeners.Add(levels);
    MapListeners::All.Add(internet);
    LevelLinks::MovesTakenOff = [] { return DataSaveManager::Instance().Data().Move; };
    PurchaseLink::completed.Listen(LeanCloudMgr::Purchase);
    AdjustHelper::Reached.Listen([](const std::string& milestone) {
        // The milestone arrives as a std::string, so this compares texts, not the addresses of two
        // constants. Other milestones are passed over here.
        if (milestone == AdjustHelper::TEAM_JOIN) FacebookEvents::SendCompletedRegistration();
    });
    PlayerLink::coinsSpent.Listen(FacebookEvents::SendSpentCredits);
    StartSteps::Add(StartStep::Analytics, [] {
        DataSaveManager::Instance();  // read before the first level starts
        LeanCloudMgr::Init();
        AdsManager::Instance().Start(std::make_unique<HouseAdverts>());
    });
}

}  // namespace game
