#pragma once
#include <array>
#include <functional>
#include <memory>

#include "game/core/Service.h"
#include "game/core/tasks/Task.h"
#include "game/publisher/adverts/AdvertNetwork.h"

namespace game {

/// Keeps a video and an interstitial loaded, and decides whether one that is asked for is shown. Who asks has his own
/// odds.
class AdsManager : public Service<AdsManager> {
public:
    using AdCallBack = std::function<void()>;

    /// Seconds of game time after an interstitial was asked for, or a video began, in which no other one comes.
    static constexpr double FullScreenCoolTime = 90, RewardVideoCoolTime = 60;

    /// Once in a run of the game. Without a network there are no adverts.
    void Start(std::unique_ptr<IAdvertNetwork> network);

    void ShowInterstitialAd();
    /// `rewarded` is called once, when the player has earned it. Nothing happens when no video can be shown.
    void ShowRewardedAds(AdCallBack rewarded);
    /// A rectangle in the upper part of the screen, beside the game. No screen has room for it yet.
    void ShowMREC()
    {
        if (network) network->Show(AdvertFormat::MediumRectangle);
    }
    void HideMREC()
    {
        if (network) network->Hide(AdvertFormat::MediumRectangle);
    }
    /// A video is loaded.
    bool IsReady() const;
    /// A video would be shown now.
    bool CanShowRewardedAds() const;

private:
    void SetUpFormats();
    /// After so many seconds.
    Routine Load(AdvertFormat format, double delay);
    Routine ShowSoon();
    void Hear(const AdvertEvent& event);
    void LoadFailed(const AdvertEvent& event);
    void Displayed(AdvertFormat format);
    void Clicked(AdvertFormat format);
    void Rewarded(const AdvertEvent& event);

    std::unique_ptr<IAdvertNetwork> network;
    /// Failures since the last success, by format.
    std::array<int, 4> retryAttempts{};
    AdCallBack RewardedAdCompleted;
    /// Game time at which the last cool-down ends.
    double fullScreenBlockedUntil = 0, rewardVideoBlockedUntil = 0;
};

}  // namespace game
