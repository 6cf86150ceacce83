/*
 * Asks for a first nickname and leaves the sending to the function that Ask was given, so the same
 * dialog serves several purposes. Typing goes through OnTextChange, which cleans the text and
 * switches the button; a press goes to PostNick, which checks connection and name and starts Post.
 * Post waits for the verdict and either closes with the new name or opens the field again for
 * another try.
 */
#include "game/social/names/NicknameDialog.h"

#include "engine/files/Texts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/map/MapManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/NicknameCommands.h"
#include "game/social/names/TextFields.h"

namespace game {

namespace {

constexpr Vec2 WarningPlace{0, -0.5f};

void Warn(const char* term)
{
    // Without a map there is nowhere to show the warning, and it is dropped.
    if (auto* map = MapManager::InstanceOrNull()) map->ShowErrorMessageAtPosition(Texts::Get(term), WarningPlace);
}

}  // namespace

const Template NicknameDialog::Prefab =
    DialogTemplate<NicknameDialog>("NicknameDialog", [](NicknameDialog& dialog, DialogPage& page) {
        dialog.OffsetY = 2;  // above the keyboard
        page.Title("Nickname");
        page.HeaderPicture("dialogs/header_nickname");
        page.CloseButton();
        page.Text("NicknameMessage", "body", {}, 2);
        dialog.NickInputField = page.Input("NicknameField", 5.8f, NameField::MostCharacters);
        AskingDialog::AddAskingButton(dialog, page, "Continue", Call(dialog, &NicknameDialog::PostNick));
        SpriteButtonListener::PressOnEnter(*dialog.NickInputField, *dialog.AskingButton);
    });

// The sender must not be empty, as Post calls it without looking.
void NicknameDialog::Ask(EventSender::CreateType what, Sender sender, std::function<void()> accepted)
{
    auto* dialog = DialogManager::Instance().ShowDialog<NicknameDialog>(Prefab);
    dialog->reason = what;
    dialog->send = std::move(sender);
    dialog->onAccepted = std::move(accepted);
}

void NicknameDialog::DialogCreated()
{
    AskingDialog::DialogCreated();
    NickInputField->onChanged = [self = Ref(this)](const std::string&) { self->OnTextChange(); };
    // The field starts empty, and OnTextChange switches the button on once there is a name.
    AskingButton->DisableButton();
}

void NicknameDialog::PlayedIn()
{
    StartRoutine(NameField::HoldKeyboard(NickInputField));
}

void NicknameDialog::OnTextChange()
{
    NameField::Clean(*NickInputField, WarningPlace);
    // Typing must not bring the button back while an answer is awaited.
    if (NameField::HasName(*NickInputField) && !IsAsking())
        AskingButton->EnableButton();
    else
        AskingButton->DisableButton();
}

// A missing connection closes the dialog, while a bad name leaves it open to be corrected. Closing
// this way doesn't run the action for an accepted name, which is set only in Post.
void NicknameDialog::PostNick()
{
    if (IsAsking()) return;
    if (!NetworkHelper::IsThereConnection()) {
        Warn("Error_Connection");
        return Close();
    }
    std::string name(Trim(NickInputField->text));
    if (!NameField::HasName(*NickInputField)) return;
    if (!BadWordFilter::Instance().IsWordValid(name, UserSettings::Instance().GetLanguage()))
        return Warn("Error_InvalidName");
    StartRoutine(Post(name));
}

Routine NicknameDialog::Post(std::string name)
{
    // Keeps the shown name the same as the one being sent; a verdict other than Accepted opens the
    // field again below.
    NickInputField->SetEnabled(false);
    const Verdict verdict = co_await Await(send(name));
    if (verdict == Verdict::Accepted) {
        // Has to be set before CloseInTurn, since closing is what triggers it.
        OnDialogClosedAction = onAccepted;
        UserIdHelper::Instance().UpdateNickName(name);
        // The team's server has heard it itself, and its own report knows the team.
        if (reason != EventSender::JoinedTeam && reason != EventSender::CreatedTeam) {
            EventSender::SendNickEvent(name, reason);
            NicknameAccepted();
        }
        co_return co_await CloseInTurn();
    }
    // Refused blames the name, NoAnswer the connection; in both cases the dialog stays.
    Warn(verdict == Verdict::Refused ? "Error_InvalidName" : "Error_Connection");
    NickInputField->SetEnabled(true);
}

}  // namespace game
