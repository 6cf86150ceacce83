/*
 * Links a second device to a player through a chain of dialogs, in which one dialog opens the next
 * from its OnDialogClosed. The first asks which device this is: the old one fetches a ticket from
 * the server and shows it with a countdown, the new one takes the typed ticket, saves the progress
 * and logs in. The choice or the server's answer goes into a member (`next` or `linked`) before
 * the dialog closes, because OnDialogClosed decides by it what follows. A failure on either path
 * ends in the result dialog.
 */
#include "game/devicelink/LinkDeviceDialogs.h"

#include <cstdio>

#include "engine/core/Clock.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/AccountProgress.h"
#include "game/devicelink/LinkDeviceCommands.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

constexpr const char* FailedMessage = "Error occured, ask for help!";
// Counted on this device from the moment the ticket is shown, not from when the server made it.
constexpr int TicketLasts = 600;  // seconds

}  // namespace

const Template LinkDeviceDialog::Prefab =
    DialogTemplate<LinkDeviceDialog>("LinkDeviceDialog", [](LinkDeviceDialog& dialog, DialogPage& page) {
        page.Title("LinkDevice");
        page.HeaderPicture("dialogs/header_link_device");
        page.CloseButton();
        page.Text("LinkDeviceMessage", "body", {}, 3);
        Screen devices = page.Row();
        devices.Button("OldDevice", "blue", Call(dialog, &LinkDeviceDialog::OldDevice));
        devices.Button("NewDevice", "green", Call(dialog, &LinkDeviceDialog::NewDevice));
    });

void LinkDeviceDialog::OldDevice()
{
    StartRoutine(GenerateTicket());
}

Routine LinkDeviceDialog::GenerateTicket()
{
    LoadingScreenDisplayer::Instance().ShowLoading(LoadingType::Default);
    std::optional<std::string> answer = co_await AskServer(LinkDeviceGenerateTicketCommand());
    LoadingScreenDisplayer::Instance().StartFadeOut();
    ticket = answer.value_or("");
    // `answer` is tested first, since value_or turns a failed call into an empty ticket too. No
    // answer leads to the error message, an empty ticket just closes the dialog, and a ticket with
    // text is shown.
    next = !answer ? Next::Failed : ticket.empty() ? Next::Nothing : Next::ShowTicket;
    co_await CloseInTurn();
}

void LinkDeviceDialog::NewDevice()
{
    next = Next::EnterTicket;
    Close();
}

void LinkDeviceDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    DialogManager& dialogs = DialogManager::Instance();
    switch (next) {
        // Still the initial value when the player closes the dialog without choosing a device, so
        // nothing follows.
        case Next::Nothing:
            return;
        case Next::ShowTicket:
            // The ticket can be filled in once the dialog exists, as its text is built empty.
            if (auto* shown = dialogs.ShowDialog<LinkDeviceShowPinDialog>(LinkDeviceShowPinDialog::Prefab))
                shown->ShowTicket(ticket);
            return;
        case Next::EnterTicket:
            dialogs.ShowDialog(LinkDeviceEnterPinDialog::Prefab);
            return;
        case Next::Failed:
            return LinkDeviceResultDialog::Show(FailedMessage);
    }
}

const Template LinkDeviceShowPinDialog::Prefab = DialogTemplate<LinkDeviceShowPinDialog>(
    "LinkDeviceShowPinDialog", [](LinkDeviceShowPinDialog& dialog, DialogPage& page) {
        page.Title("LinkDevice");
        page.HeaderPicture("dialogs/header_link_device");
        page.CloseButton();
        page.Text("LinkDeviceTicket", "body", {}, 2);
        dialog.TicketText = page.Value("", "time", {5.8f, 1});
        Screen time = page.Row(0.15f);
        time.Picture("ui/icon_clock", {0.8f, 0.8f});
        dialog.TimeLeftText = time.Value("", "headline", {1.8f, 0.7f});
    });

void LinkDeviceShowPinDialog::ShowTicket(const std::string& ticket)
{
    // The countdown runs from here. With `start` still at 0 the time left is far below zero, and
    // Update shows an empty text.
    start = Clock::Utc();
    TicketText->text = ticket;
}

// Minutes aren't wrapped into hours: 65 gives "01:05" and 600 gives "10:00". The longest text an
// int can make here has 11 characters, so the 16 suffice.
std::string LinkDeviceShowPinDialog::FormatSeconds(int seconds)
{
    if (seconds <= 0) return "";
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

void LinkDeviceShowPinDialog::Update()
{
    // The cast drops the fraction: 599.4 seconds show as "09:59", and the text goes blank as soon
    // as less than one second is left.
    TimeLeftText->text = FormatSeconds(int(TicketLasts - (Clock::Utc() - start)));
}

const Template LinkDeviceEnterPinDialog::Prefab = DialogTemplate<LinkDeviceEnterPinDialog>(
    "LinkDeviceEnterPinDialog", [](LinkDeviceEnterPinDialog& dialog, DialogPage& page) {
        constexpr int TicketLength = 64;
        dialog.OffsetY = 2;  // above the keyboard
        page.Title("LinkDevice");
        page.HeaderPicture("dialogs/header_link_device");
        page.CloseButton();
        page.Text("LinkDeviceEnter", "body", {}, 2);
        dialog.PinField = page.Input("LinkDeviceField", 5.8f, TicketLength);
        auto& link =
            page.Button("Continue", "wideGreen", Call(dialog, &LinkDeviceEnterPinDialog::LinkWithEnteredDevice));
        // Enter in the field presses this same button, so both ways pass the `activated` check.
        SpriteButtonListener::PressOnEnter(*dialog.PinField, link);
    });

void LinkDeviceEnterPinDialog::LinkWithEnteredDevice()
{
    // An empty field stops before the exchange, so the player can still type and try again. The
    // first press with text sets `activated`, and further presses start no second login. The flag
    // isn't reset, because the dialog closes after the attempt.
    if (!PinField->text.empty() && !std::exchange(activated, true)) StartRoutine(LogIn(PinField->text));
}

// The ticket is taken by value, so the coroutine keeps its own copy while it waits, whatever
// becomes of the field's text.
Routine LinkDeviceEnterPinDialog::LogIn(std::string ticket)
{
    LoadingScreenDisplayer::Instance().ShowLoading(LoadingType::Default);
    // Saving comes first, and && skips the login when it fails. `linked` is then false rather than
    // empty, so OnDialogClosed reports the failure.
    linked = co_await AccountProgress::Save() && co_await AskServer(LinkDeviceLoginCommand(ticket));
    LoadingScreenDisplayer::Instance().StartFadeOut();
    co_await CloseInTurn();
}

void LinkDeviceEnterPinDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // Empty means that the dialog was closed before an attempt, and there is nothing to report.
    if (!linked) return;
    // Loading the map is left to the result dialog's closing action, so that the message can be
    // read first.
    if (*linked)
        LinkDeviceResultDialog::Show("Linked!", [] { MorvexSceneManager::Load(Scenes::Map); });
    else
        LinkDeviceResultDialog::Show(FailedMessage);
}

const Template LinkDeviceResultDialog::Prefab = DialogTemplate<LinkDeviceResultDialog>(
    "LinkDeviceResultDialog", [](LinkDeviceResultDialog& dialog, DialogPage& page) {
        page.Title("LinkDevice");
        page.HeaderPicture("dialogs/header_link_device");
        dialog.MessageText = page.Value("", "body", {}, 2);
        page.Button("Continue", "green", Call(dialog, &Dialog::Close));
    });

void LinkDeviceResultDialog::Show(const std::string& message, std::function<void()> closed)
{
    auto* dialog = DialogManager::Instance().ShowDialog<LinkDeviceResultDialog>(Prefab);
    // Without a dialog the message is dropped, and `closed` isn't kept either.
    if (!dialog) return;
    dialog->MessageText->text = message;
    dialog->OnDialogClosedAction = std::move(closed);
}

}  // namespace game
