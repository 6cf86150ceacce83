#include "game/map/dialogs/SettingsDialog.h"

#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/outward/Analytics.h"
#include "game/core/player/LevelHelper.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

void SendSwitched(const char* event, bool on)
{
    Analytics::Send({.name = event,
                     .number1 = LevelHelper::Instance().GetHighestLevelUserWon() + 1,
                     .text1 = std::to_string(UserIdHelper::Instance().UserId()),
                     .text2 = on ? "1" : "0"});
}

SettingsDialog::Switch AddRow(DialogPage& page, const std::string& icon, const std::string& term,
                              std::function<void()> onClick)
{
    constexpr Vec2 Size{5.6f, 1.3f};
    constexpr float KnobTravel = 0.35f;
    Screen row = page.Group(Size, term);
    row.At(0, 0).Picture("ui/row", Size);
    row.At(-2.15f, 0.04f).Picture(icon, {0.85f, 0.85f});
    auto& label = row.At(0.05f, 0.04f).Text(term, "body", {3.1f, 0.7f});
    label.align = Align::Left;
    SettingsDialog::Switch result;
    for (bool on : {true, false}) {
        auto& track = row.At(1.85f, 0.05f).PictureButton(on ? "ui/toggle_on" : "ui/toggle_off", onClick);
        track.GetObject().SetName(term + (on ? "On" : "Off"));
        row.On(track.GetObject()).At(on ? KnobTravel : -KnobTravel, 0).Picture("ui/toggle_knob");
        (on ? result.On : result.Off) = track.GetObject();
    }
    return result;
}

}  // namespace

const Template SettingsDialog::Prefab =
    DialogTemplate<SettingsDialog>("SettingsDialog", [](SettingsDialog& dialog, DialogPage& page) {
        page.Title("Settings");
        page.CloseButton();
        dialog.Audio = AddRow(page, "ui/icon_music", "Music", Call(dialog, &SettingsDialog::AudioToggled));
        dialog.Fx = AddRow(page, "ui/icon_sound", "Sounds", Call(dialog, &SettingsDialog::FxToggled));
    });

void SettingsDialog::Switch::Show(bool on) const
{
    On->SetActive(on);
    Off->SetActive(!on);
}

void SettingsDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    Audio.Show(UserSettings::Instance().IsMusicEnabled());
    Fx.Show(UserSettings::Instance().IsFxEnabled());
}

void SettingsDialog::AudioToggled()
{
    bool on = !UserSettings::Instance().IsMusicEnabled();
    UserSettings::Instance().SetMusicEnabled(on);
    Audio.Show(on);
    SendSwitched("MusicStatusChanged", on);
}

void SettingsDialog::FxToggled()
{
    bool on = !UserSettings::Instance().IsFxEnabled();
    UserSettings::Instance().SetFxEnabled(on);
    Fx.Show(on);
    SendSwitched("SoundStatusChanged", on);
}

}  // namespace game
