/*
 * Shows switches for music and sounds, rows added by other features, and buttons for support and
 * device linking. A switch is a pair of buttons of which one is visible; a click flips the stored
 * setting, shows the other button and reports the change. Independently, Update counts quick taps
 * to reveal a line with version and user id.
 */
#include "game/map/dialogs/SettingsDialog.h"

#include <algorithm>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "game/core/PerStart.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/outward/Analytics.h"
#include "game/core/support/SupportHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

PerStart<std::vector<SettingsDialog::Part>> parts;

void SendSwitched(const char* event, bool on)
{
    Analytics::Send({.name = event, .text1 = on ? "1" : "0"});
}

}  // namespace

const Template SettingsDialog::Prefab =
    DialogTemplate<SettingsDialog>("SettingsDialog", [](SettingsDialog& dialog, DialogPage& page) {
        page.Title("Settings");
        page.HeaderPicture("dialogs/header_settings");
        page.CloseButton();
        dialog.Audio = Switch::Add(page, "ui/icon_music", "Music", Call(dialog, &SettingsDialog::AudioToggled));
        dialog.Fx = Switch::Add(page, "ui/icon_sound", "Sounds", Call(dialog, &SettingsDialog::FxToggled));
        // Added rows come between the switches and the help row, in the order in which they were
        // registered.
        for (SettingsDialog::Part part : parts)
            part(dialog, page);
        Screen help = page.Row();
        auto& support = help.Button("Support", "blue", Call(dialog, &SettingsDialog::SendTicket));
        dialog.SupportNotificationIndicator =
            help.On(support.GetObject()).At(1.35f, 0.45f).Picture("ui/badge", {0.45f, 0.45f}).GetObject();
        help.Button("LinkDevice", "blue", Call(dialog, &SettingsDialog::LinkDevice));
        dialog.InfoText = page.Value("", "small");
        dialog.InfoText->GetObject().SetActive(false);
    });

void SettingsDialog::AddPart(Part part)
{
    // Parts are plain function pointers and can be compared, so registering one twice still gives
    // a single row.
    if (std::ranges::find(parts, part) == parts.end()) parts.push_back(part);
}

SettingsDialog::Switch SettingsDialog::Switch::Add(DialogPage& page, const std::string& icon, const std::string& term,
                                                   std::function<void()> onClick)
{
    constexpr Vec2 Size{5.6f, 1.3f};
    constexpr float KnobTravel = 0.35f;
    Screen row = page.Group(Size, term);
    row.At(0, 0).Picture("ui/row", Size);
    row.At(-2.15f, 0.04f).Picture(icon, {0.85f, 0.85f});
    // Centred at -0.23 and 2.54 wide, the label runs from -1.5 to 1.04. The icon ends at -2.15 +
    // 0.425 = -1.725, which leaves a small gap.
    auto& label = row.At(-0.23f, 0.04f).Text(term, "headline", {2.54f, 0.7f});  // ends where the switch begins
    label.align = Align::Left;
    Switch result;
    // Both states are complete buttons in the same place with the same click handler, so the
    // handler has to work out the new state itself. Until Show is called, neither is hidden.
    for (bool on : {true, false}) {
        auto& track = row.At(1.85f, 0.05f).PictureButton(on ? "ui/toggle_on" : "ui/toggle_off", onClick);
        track.GetObject().SetName(term + (on ? "On" : "Off"));
        row.On(track.GetObject()).At(on ? KnobTravel : -KnobTravel, 0).Picture("ui/toggle_knob");
        (on ? result.On : result.Off) = track.GetObject();
    }
    return result;
}

void SettingsDialog::Switch::Show(bool on) const
{
    On->SetActive(on);
    Off->SetActive(!on);
}

void SettingsDialog::DialogCreated()
{
    DefaultDialog::DialogCreated();
    Audio.Show(UserSettings::Instance().IsMusicEnabled());
    Fx.Show(UserSettings::Instance().IsFxEnabled());
    SupportNotificationIndicator->SetActive(SupportHelper::Instance().HelpshiftUnreadMessageCount > 0);
    InfoText->text = Constants::Version + std::string(" / ") + std::to_string(UserIdHelper::Instance().UserId());
}

// The new state is the opposite of the stored setting, not of what is on screen. It is saved
// first, then shown and sent.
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

void SettingsDialog::SendTicket()
{
    if (SupportHelper::Instance().IsHelpshiftInstalled()) {
        // Set before Close, so that the support screen opens once this dialog has gone. The other
        // branch opens the ticket dialog without closing this one.
        OnDialogClosedAction = [] { SupportHelper::Instance().ShowHelpshift(); };
        Close();
    } else {
        DialogManager::Instance().ShowDialog(DialogLibrary::SupportTicketDialog);
    }
}

void SettingsDialog::LinkDevice()
{
    DialogManager::Instance().ShowDialog(DialogLibrary::LinkDeviceDialog);
}

void SettingsDialog::Update()
{
    const Touch* touch = Input::GetTouch();
    // Only the start of a touch counts, so holding or dragging a finger is one tap.
    if (touch && touch->phase == Touch::Phase::Began) ProcessTouch();
}

void SettingsDialog::ProcessTouch()
{
    constexpr double Quick = 0.3;
    constexpr int Taps = 3;
    double now = Clock::RealTime();
    // The exchange stores this tap's time and hands back the previous one. Taps at 10.0, 10.2 and
    // 10.4 count 1, 2, 3; one at 10.8 would start again at 1. The position isn't looked at, so the
    // taps may land anywhere.
    infoBarTapCount = now - std::exchange(lastTapTime, now) < Quick ? infoBarTapCount + 1 : 1;
    if (infoBarTapCount < Taps) return;
    // Without this a fourth quick tap would switch the line again; now it takes three more.
    infoBarTapCount = 0;
    InfoText->GetObject().SetActive(!InfoText->GetObject().IsActive());
    // The line has just appeared or gone, so the frame is fitted to the new content.
    GetObject().Get<DialogFrame>()->Fit();
}

}  // namespace game
