/*
 * Lets the player write to the support and sends the letter with the zipped log. Packing starts
 * when the dialog has come in, and Deliver waits for it only if it isn't done yet. Update keeps
 * the button in step with the inputs. After a success the dialog closes first, and OnDialogClosed
 * then shows the confirmation.
 */
#include "game/support/SupportDialog.h"

#include <algorithm>
#include <cctype>

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/support/SupportCommand.h"

namespace game {

namespace {

// Capitals are left out, so a domain written with them isn't accepted.
bool IsLowerOrDigit(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
}

/// Of the part before the @.
bool IsNameCharacter(char c)
{
    return IsLowerOrDigit(c) || std::string_view("!#$%&'*+/=?^_`{|}~-").find(c) != std::string_view::npos;
}

}  // namespace

const Template SupportDialog::Prefab = DialogTemplate<SupportDialog>(
    "SupportDialog", [](SupportDialog& dialog, DialogPage& page) { Build(dialog, page, "Support"); });

void SupportDialog::Build(SupportDialog& dialog, DialogPage& page, const std::string& title)
{
    // The same limits as LongestEmail and LongestMessage in SupportCommand, which cuts what is
    // longer; change them together.
    constexpr int AddressLength = 100, MessageLength = 2048;
    constexpr float MessageHeight = 2.8f;
    dialog.OffsetY = 1.7f;  // above the keyboard
    page.Title(title);
    page.HeaderPicture("dialogs/header_support");
    page.CloseButton();
    dialog.EmailInput = page.Input("SupportEmail", 5.8f, AddressLength);
    dialog.MessageInput = page.Input("SupportMessage", 5.8f, MessageLength, MessageHeight);
    dialog.SendButton = page.Button("Send", "wideGreen", Call(dialog, &SupportDialog::SendSupportTicket));
}

bool SupportDialog::IsValidEmailAddress(const std::string& text)
{
    // A name, an @, and a domain of at least two parts, anywhere in the text.
    for (std::size_t at = text.find('@'); at != text.npos; at = text.find('@', at + 1)) {
        // The test for 0 comes first, as there would be no character before the @ to read.
        if (at == 0 || !IsNameCharacter(text[at - 1])) continue;
        std::size_t end = at + 1;
        while (end < text.size() && (IsLowerOrDigit(text[end]) || text[end] == '-'))
            ++end;
        // For the domain "mail.org", end stops at the dot, and the "o" after it is enough. The
        // part before the dot may hold hyphens, but not at its ends. The length tests come before
        // the characters that they make readable.
        if (end > at + 1 && end + 1 < text.size() && IsLowerOrDigit(text[at + 1]) && IsLowerOrDigit(text[end - 1]) &&
            text[end] == '.' && IsLowerOrDigit(text[end + 1]))
            return true;
    }
    return false;
}

bool SupportDialog::IsComplete() const
{
    // Blanks alone are no message. The character is taken as unsigned because std::isspace isn't
    // defined for negative values.
    return IsValidEmailAddress(EmailInput->text) &&
           std::ranges::any_of(MessageInput->text, [](unsigned char c) { return !std::isspace(c); });
}

void SupportDialog::Update()
{
    bool canSend = !isSending && IsComplete();
    if (SendButton->CanBeClicked == canSend) return;
    if (canSend)
        SendButton->EnableButton();
    else
        SendButton->DisableButton();
}

void SupportDialog::PlayedIn()
{
    if (HasLog()) AskForLogs();
}

/// The log is packed while the player still writes.
void SupportDialog::AskForLogs()
{
    // Packed once per dialog: Deliver may call this again, and a second try after a failure awaits
    // the same answer.
    if (logs) return;
    logs.emplace();
    // A failure answers too, with an empty path; otherwise Deliver would wait for ever.
    LogManager::CompressAsync(
        [answer = logs->Answerer()](bool ok, const std::string& path) { answer(ok ? path : std::string()); });
}

void SupportDialog::SendSupportTicket()
{
    if (isSending) return;
    if (NetworkHelper::IsThereConnection())
        StartRoutine(Deliver());
    else
        DialogManager::Instance().ShowDialog(DialogLibrary::NoConnectionDialog);
}

Routine SupportDialog::Deliver()
{
    // Set before the first wait, so that a second click starts nothing.
    isSending = true;
    auto& loading = LoadingScreenDisplayer::Instance();
    loading.ShowLoading(LoadingType::Loading);
    // Copied before waiting, so the letter is the one that he sent off.
    std::string email = EmailInput->text, message = MessageInput->text, log;
    if (HasLog()) {
        AskForLogs();
        log = co_await *logs;
    }
    bool delivered = co_await Send(email, message, log);
    LoadingScreenDisplayer::Instance().StartFadeOut();
    // After a failure the dialog stays open with its texts, and Update enables the button again.
    isSending = false;
    if (!delivered) {
        DialogManager::Instance().ShowDialog(DialogLibrary::SupportFailedDialog);
        co_return;
    }
    Delivered();
    // Must be set before closing, because OnDialogClosed reads it to tell a sent letter from a
    // dialog merely closed.
    showSentSuccess = true;
    co_await CloseInTurn();
}

Question<bool> SupportDialog::Send(const std::string& email, const std::string& message, const std::string& log)
{
    return AskServer(SupportCommand(email, message, log));
}

void SupportDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    if (!showSentSuccess) return;
    DialogManager::Instance().ClearStackWithoutAnimation();  // the settings don't come back
    DialogManager::Instance().ShowDialog(DialogLibrary::SupportSuccessDialog);
    Analytics::Send({.name = "SupportSend"});
}

}  // namespace game
