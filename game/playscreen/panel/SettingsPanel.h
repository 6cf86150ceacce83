#pragma once
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/core/Hold.h"
#include "game/core/SceneSingleton.h"

namespace game {

class Level;

/// The bottom bar's settings button with its column: sounds, music, quit. Also switches the whole bottom bar.
class SettingsPanel : public SceneSingleton<SettingsPanel> {
public:
    bool Showing() const { return showing; }
    void SettingsClicked();
    void SoundButtonClicked();
    void MusicButtonClicked();
    void QuitButtonClicked();
    /// Closes the column at once.
    void Hide();

    /// For a new attempt.
    void SceneReloadedSetups(Level& level);
    void DisableSettings();
    void EnableSettings();
    /// Settings and boosters: after the last move, after the last goal, in the finale.
    void DisableBottomPanel();
    void HideBottomPanel() { DisableBottomPanel(); }
    void EnableBottomPanel();

    Ref<Object> SettingButton, SettingsButton1, SettingsButton2, SettingsButton3, SettingsButtonsHolder;
    Ref<Object> DisabledImageMusic, DisabledImageSound;

private:
    void Open();
    void Close();

    bool showing = false, disabled = false, hideFast = false;
    bool initialMusic = true, initialFx = true;
    Hold boosterTaps;
    Tween panelAnimation;
};

}  // namespace game
