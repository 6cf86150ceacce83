#include "game/social/names/NicknameDialog.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/map/MapManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/NicknameCommands.h"

namespace game {

namespace {

constexpr int FewestLetters = 3;

void Say(const char* term)
{
    if (auto* map = MapManager::InstanceOrNull()) map->ShowErrorMessageAtPosition(Texts::Get(term), {0, -0.5f});
}

}  // namespace

const Template NicknameDialog::Prefab =
    DialogTemplate<NicknameDialog>("NicknameDialog", [](NicknameDialog& dialog, DialogPage& page) {
        dialog.OffsetY = 2;  // above the keyboard
        page.Title("Nickname");
        page.CloseButton();
        page.Text("NicknameMessage", "body", {}, 2);
        dialog.NickInputField = page.Input("NicknameField", 5.8f, NickNameCharacterLimit);
        dialog.ContinueButton = page.Button("Continue", "wideGreen", Call(dialog, &NicknameDialog::PostNick));
    });

void NicknameDialog::Ask(EventSender::CreateType what, Sender sender, std::function<void()> accepted)
{
    auto* dialog = DialogManager::Instance().ShowDialog<NicknameDialog>(Prefab);
    dialog->reason = what;
    dialog->send = std::move(sender);
    dialog->onAccepted = std::move(accepted);
}

void NicknameDialog::DialogCreated()
{
    CloseBlockedDialog::DialogCreated();
    NickInputField->onChanged = [self = Ref(this)](const std::string& typed) { self->OnTextChange(typed); };
    ContinueButton->DisableButton();
}

void NicknameDialog::PlayedIn()
{
    NickInputField->Focus();
}

void NicknameDialog::OnTextChange(const std::string& typed)
{
    std::string name = RegexLib::GetAvailableCharacters(typed);
    if (RegexLib::CountCharacters(name) != RegexLib::CountCharacters(typed)) Say("CharacterNotSupported");
    name.erase(0, std::min(name.find_first_not_of(' '), name.size()));
    if (name != typed) NickInputField->text = name;
    if (RegexLib::CountLetters(name) >= FewestLetters && !isSending)
        ContinueButton->EnableButton();
    else
        ContinueButton->DisableButton();
}

void NicknameDialog::PostNick()
{
    if (isSending) return;
    if (!NetworkHelper::IsThereConnection()) {
        Say("Error_Connection");
        return Close();
    }
    std::string name(Trim(NickInputField->text));
    if (RegexLib::CountLetters(name) < FewestLetters) return;
    if (!BadWordFilter::Instance().IsWordValid(name, UserSettings::Instance().GetLanguage()))
        return Say("Error_InvalidName");
    StartRoutine(Post(name));
}

Routine NicknameDialog::Post(std::string name)
{
    isSending = true;
    ContinueButton->DisableButton();
    NickInputField->Blur();
    Question<Verdict> answer = send(name);
    const Verdict verdict = co_await answer;
    isSending = false;
    if (verdict == Verdict::Accepted) {
        OnDialogClosedAction = onAccepted;
        UserIdHelper::Instance().UpdateNickName(name);
        // The team's server has heard it itself, and its own report knows the team.
        if (reason != EventSender::JoinedTeam && reason != EventSender::CreatedTeam) {
            EventSender::SendNickEvent(name, reason);
            NicknameAccepted();
        }
        co_return co_await CloseInTurn();
    }
    Say(verdict == Verdict::Refused ? "Error_InvalidName" : "Error_Connection");
    ContinueButton->EnableButton();
    NickInputField->Focus();
}

}  // namespace game
