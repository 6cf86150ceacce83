#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/PerStart.h"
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

    /// Set once, by the folder that owns the dialog, before the game starts; null until then.
    using Slot = PerStart<const Template*>;
    // Messages and settings.
    static inline Slot NoConnectionDialog, QuitDialog, SettingsDialog, LifeHackDialog, SupportTicketDialog,
        SupportSuccessDialog, SupportFailedDialog, LinkDeviceDialog, NotSavedDialog;
    // Levels.
    static inline Slot PrelevelDialog, GoalsBannerDialog, PaintBrushDialog, WinDialog, LostDialog;
    static inline PerStart<std::vector<const Template*>> EgoDialogs;
    // The map.
    static inline Slot EpisodeNavigationDialog, EpisodeUnlockedDialog, NewLevelsDialog, MoreLevelsDialog;
    // Coins and purchases.
    static inline Slot BuyResourcesDialog, BuyCoinsBundleDialog, PurchaseSuccessDialog, PurchaseFailedDialog,
        PurchaseRetryCompletedDialog;
    // Events.
    static inline Slot CLPrelevelDialog, CLWinDialog, CLLostDialog;

private:
    void Fade(float alpha, float duration, float delay = 0);
    void FollowView();
    void Cover();
    /// Nobody sees much of what moves behind the dark backdrop.
    void SetCalmBehind(bool calm);

    bool isBackgroundActive = false;
    Tween backgroundFade;
};

}  // namespace game
