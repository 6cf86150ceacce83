#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// The dialogs that any folder may show, and the dimmed backdrop behind them. One in every scene that shows dialogs.
class DialogLibrary : public SceneSingleton<DialogLibrary> {
public:
    /// The library with its backdrop, for a scene's builder.
    static DialogLibrary& AddToScene();

    static constexpr float FadeDuration = 0.12f;

    /// `delay` and `duration` in seconds. Does nothing when the backdrop is up.
    void ShowDialogBackground(bool lighter, float duration = FadeDuration, float delay = 0);
    void ShowDialogBackgroundFast();
    void DarkenBackground();
    void HideDialogBackground();

    void FirstFrame() override;

    Ref<SpriteRenderer> DialogBackground;

    // Each is set once, by the folder that owns the dialog, before the game starts.
    static inline const Template *BuyCoinsBundleDialog = nullptr, *PurchaseSuccessDialog = nullptr,
                                 *PurchaseFailedDialog = nullptr, *PurchaseRetryCompletedDialog = nullptr,
                                 *FacebookConnectedDialog = nullptr, *FacebookConnectFailedDialog = nullptr,
                                 *FacebookLogoutFailedDialog = nullptr, *FacebookLogoutSuccededDialog = nullptr,
                                 *FacebookLogoutConfirmationDialog = nullptr, *FacebookInviteFriendsDialog = nullptr,
                                 *GoalsBannerDialog = nullptr, *QuitDialog = nullptr, *LostDialog = nullptr,
                                 *WinDialog = nullptr, *BuyResourcesDialog = nullptr, *PaintBrushDialog = nullptr,
                                 *PrelevelDialog = nullptr, *NoLivesLeftGamePlayDialog = nullptr,
                                 *NoLivesLeftMapDialog = nullptr, *NoConnectionDialog = nullptr,
                                 *LinkDeviceDialog = nullptr, *LinkDeviceEnterPinDialog = nullptr,
                                 *LinkDeviceResultDialog = nullptr, *LinkDeviceShowPinDialog = nullptr,
                                 *SupportTicketDialog = nullptr, *SupportFailedDialog = nullptr,
                                 *SupportSuccessDialog = nullptr, *BoosterUnlockedDialog = nullptr,
                                 *ZiboChestDialog = nullptr, *StarChestDialog = nullptr, *MoreLevelsDialog = nullptr,
                                 *ChestInfoDialog = nullptr, *StarChestInfoDialog = nullptr, *RateUsDialog = nullptr,
                                 *SocialCreateUserDialog = nullptr, *SocialLeaveTeamDialog = nullptr,
                                 *SocialChangeTeamDialog = nullptr, *SocialTeamInfoJoinDialog = nullptr,
                                 *SocialSelectBadgeDialog = nullptr, *SocialConfirmKickDialog = nullptr,
                                 *SocialTeamInfoDialog = nullptr, *SettingsDialog = nullptr, *TeamEditDialog = nullptr,
                                 *NewLevelsDialog = nullptr, *EpisodeNavigationDialog = nullptr,
                                 *EpisodeUnlockedDialog = nullptr, *ChatReportConfirmationDialog = nullptr,
                                 *CLPrelevelDialog = nullptr, *CLEnterenceDialog = nullptr,
                                 *CLLeaderboardDialog = nullptr, *CLRewardsDialog = nullptr, *CLWinDialog = nullptr,
                                 *CLLostDialog = nullptr, *LifeHackDialog = nullptr, *CrownRushInfoDialog = nullptr,
                                 *DailyBonusDialog = nullptr, *TeamChestInfoDialog = nullptr,
                                 *TeamChestJoinTeamDialog = nullptr, *TeamChestDialog = nullptr,
                                 *ChangeNameUserDialog = nullptr, *StarTournamentInfoDialog = nullptr,
                                 *StarTournamentResultDialog = nullptr, *StarTournamentRewardsDialog = nullptr,
                                 *StarTournamentCreateUserDialog = nullptr, *StarTournamentAnnouncementDialog = nullptr,
                                 *TeamTournamentAnnouncementDialog = nullptr, *TeamTournamentInfoDialog = nullptr,
                                 *TeamTournamentRewardDialog = nullptr;
    static inline std::vector<const Template*> EgoDialogs;

private:
    void Fade(float alpha, float duration, float delay = 0);
    void FollowView();
    void Cover();
    /// Nobody sees much of what moves behind the dark backdrop.
    void SetCalmBehind(bool calm);

    std::vector<SpriteRef> pictures;  // ready when a dialog opens
    bool isBackgroundActive = false;
    Tween backgroundFade;
};

}  // namespace game
