/*
 * Opens and closes the settings column and switches the bottom bar on and off. Open stops hints,
 * booster taps and booster buttons and shows the black panel; Close undoes this as far as the
 * level and the disabled flag allow. The showing flag changes at once, before the slide has run,
 * so Showing does not wait for the animation. Hide and QuitButtonClicked set hideFast and leave
 * the rest to Close.
 */
#include "game/playscreen/panel/SettingsPanel.h"

#include "game/board/boosters/BoosterManager.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/watch/HintManager.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/outward/Analytics.h"
#include "game/playscreen/dialogs/end/QuitLevelDialog.h"
#include "game/playscreen/panel/BlackPanel.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

constexpr float TurnedAway = 60;  // degrees

void Switch(const Ref<Object>& button, bool on)
{
    SpriteButton* found = button ? button->Get<SpriteButton>() : nullptr;
    if (!found) return;
    if (on)
        found->EnableButton();
    else
        found->DisableButton(false);
}

void SendSwitched(const char* event, bool on)
{
    Analytics::Send({.name = event, .text1 = on ? "1" : "0"});
}

}  // namespace

void SettingsPanel::SettingsClicked()
{
    // Closing is tested first, so an open column can be closed even when opening is barred.
    if (showing) {
        Close();
        return;
    }
    Level* level = LevelBuilder::ActiveLevel();
    if (disabled || (level && level->IsGoalsCompleted())) return;
    Open();
}

void SettingsPanel::Open()
{
    // Must come before the column is activated: a closing slide still running carries a callback
    // that switches the column off.
    panelAnimation.Kill(true);
    UserSettings& settings = UserSettings::Instance();
    // Close compares against these values, so a sound switched off and on again in one visit sends
    // no event.
    initialMusic = settings.IsMusicEnabled();
    initialFx = settings.IsFxEnabled();
    if (HintManager* hints = HintManager::InstanceOrNull()) hints->DisableHints();
    DisabledImageSound->SetActive(!initialFx);
    DisabledImageMusic->SetActive(!initialMusic);
    showing = true;
    if (BlackPanel* black = BlackPanel::InstanceOrNull()) black->ShowPanel();
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) boosterTaps = taps->BlockTaps();
    if (BoosterManager* boosters = BoosterManager::InstanceOrNull()) boosters->DisableButtons();

    Object& column = *SettingsButtonsHolder;
    column.SetActive(true);
    // Starts 1.7 world units beyond the left edge of the view, whatever its width, and slides to
    // local x 0, the anchor's place.
    column.SetPosition({CameraHelper::LeftX() - 1.7f, column.Position().y});
    column.SetLocalRotation(TurnedAway);
    Sequence in(*this);
    in.Append(Tween::LocalMoveX(column, 0, 0.3f));
    in.Join(Tween::Rotate(column, 0, 0.3f));
    // Lower buttons start closer and arrive sooner: away runs 1.5, 1, 0, which gives slides of
    // 0.525, 0.45 and 0.3 seconds.
    float away = 1.5f;
    for (const Ref<Object>& button : {SettingsButton1, SettingsButton2, SettingsButton3}) {
        button->SetLocalPosition({-away, button->LocalPosition().y});
        in.Join(Tween::LocalMoveX(*button, 0, 0.15f * away + 0.3f));
        away = away > 1 ? 1.f : 0.f;
    }
    panelAnimation = in;
}

void SettingsPanel::Close()
{
    panelAnimation.Kill(true);
    showing = false;
    if (BlackPanel* black = BlackPanel::InstanceOrNull()) hideFast ? black->HidePanelFast() : black->HidePanel();
    // Holds for a single closing; the next one fades again unless it is asked to hurry.
    hideFast = false;

    Object& column = *SettingsButtonsHolder;
    Sequence out(*this);
    out.Append(Tween::MoveX(column, CameraHelper::LeftX() - 1.9f, 0.5f));
    out.Join(Tween::Rotate(column, TurnedAway, 0.4f));
    out.Call(0.3f, [column = Ref<Object>(column)] {
        if (column) column->SetActive(false);
    });
    panelAnimation = out;

    // Boosters stay off if the bar was disabled in the meantime.
    if (BoosterManager* boosters = BoosterManager::InstanceOrNull(); boosters && !disabled) boosters->EnableButtons();
    boosterTaps.Release();
    // The finger that closed the column does not tap the board.
    for (AbstractTapListener* taps : {static_cast<AbstractTapListener*>(TapListener::Instance()),
                                      static_cast<AbstractTapListener*>(BoosterTapListener::Instance())})
        if (taps) taps->WaitFirstUntap = true;
    UserSettings& settings = UserSettings::Instance();
    if (settings.IsMusicEnabled() != initialMusic) SendSwitched("MusicStatusChanged", settings.IsMusicEnabled());
    if (settings.IsFxEnabled() != initialFx) SendSwitched("SoundStatusChanged", settings.IsFxEnabled());
    Level* level = LevelBuilder::ActiveLevel();
    if (HintManager* hints = HintManager::InstanceOrNull(); hints && level && !level->IsWon()) hints->EnableHints();
}

void SettingsPanel::SoundButtonClicked()
{
    bool on = !UserSettings::Instance().IsFxEnabled();
    UserSettings::Instance().SetFxEnabled(on);
    DisabledImageSound->SetActive(!on);
}

void SettingsPanel::MusicButtonClicked()
{
    bool on = !UserSettings::Instance().IsMusicEnabled();
    UserSettings::Instance().SetMusicEnabled(on);
    DisabledImageMusic->SetActive(!on);
}

void SettingsPanel::QuitButtonClicked()
{
    // The black panel goes without a fade because the dialog's own background is shown at once
    // below. The dialog is then told not to bring a dark background itself.
    hideFast = true;
    Close();
    Level* level = LevelBuilder::ActiveLevel();
    if (!level || level->IsGoalsCompleted()) return;
    if (DialogLibrary* library = DialogLibrary::InstanceOrNull()) library->ShowDialogBackgroundFast();
    DialogManager::Instance().ShowDialog(QuitLevelDialog::Prefab, {.showDarkBackground = false});
}

void SettingsPanel::Hide()
{
    // Returning before hideFast is set matters: otherwise the flag would linger and rob a later
    // ordinary closing of its fade.
    if (!showing) return;
    hideFast = true;
    Close();
}

void SettingsPanel::SceneReloadedSetups(Level& level)
{
    // The bar may still be disabled from the attempt before, so it is enabled first and then
    // follows the new level's PlayBlocked.
    EnableBottomPanel();
    level.PlayBlocked.Listen(*this, [this](bool blocked) { blocked ? DisableBottomPanel() : EnableBottomPanel(); });
}

void SettingsPanel::DisableSettings()
{
    Hide();
    disabled = true;
    Switch(SettingButton, false);
}

void SettingsPanel::EnableSettings()
{
    disabled = false;
    Switch(SettingButton, true);
}

void SettingsPanel::DisableBottomPanel()
{
    // Has to come first. Hiding an open column enables the boosters, as disabled is still false at
    // that moment, and the lines after it switch them off again.
    DisableSettings();
    if (BoosterManager* boosters = BoosterManager::InstanceOrNull()) boosters->DisableButtons();
}

void SettingsPanel::EnableBottomPanel()
{
    EnableSettings();
    if (BoosterManager* boosters = BoosterManager::InstanceOrNull()) boosters->EnableButtons();
}

}  // namespace game
