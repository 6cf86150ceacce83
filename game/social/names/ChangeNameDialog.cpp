/*
 * Leads the player through his one change of nickname in a single dialog. Ask opens it or says why
 * not, and once it has played in, Change runs the whole talk as one routine: read the name twice,
 * confirm, send, show the result, close. The steps share one button: Read and Tell each put the
 * answerer of their own question into onContinue and wait, and PostNick calls whatever is there.
 * The outcome stays in isChanged, which also decides what Close does.
 */
#include "game/social/names/ChangeNameDialog.h"

#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/map/MapManager.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/NicknameCommands.h"
#include "game/social/names/TextFields.h"

namespace game {

namespace {

constexpr Vec2 MessagePlace{0, -0.5f};

void Say(const char* term, Vec2 place = MessagePlace)
{
    MapManager::Instance().ShowErrorMessageAtPosition(Texts::Get(term), place);
}

// ChangeNicknameCommand sets this mark as soon as the server gives any answer but NotChanged.
bool IsNameUsed()
{
    return InventoryHelper::Instance().IsUserTypeExists(USER_TYPE_NAME_CHANGED);
}

}  // namespace

const Template ChangeNameDialog::Prefab =
    DialogTemplate<ChangeNameDialog>("ChangeNameDialog", [](ChangeNameDialog& dialog, DialogPage& page) {
        dialog.OffsetY = 2;  // above the keyboard
        dialog.DescriptionText = page.Text("EnterNewName", "body", {}, 2);
        dialog.NewNickNameText = page.Value("", "time", {5.8f, 0.9f});
        // A name that looks like markup has to appear just as it was typed.
        dialog.NewNickNameText->markup = false;
        dialog.NewNickNameText->GetObject().SetActive(false);
        dialog.NickInputField = page.Input("NicknameField", 5.8f, NameField::MostCharacters);
        // TurnPage hides the field through its parent, so that whatever surrounds it goes too.
        dialog.EnterNameContainer = dialog.NickInputField->GetObject().Parent();
        // This has to come before the next two lines, which use the button it makes.
        AskingDialog::AddAskingButton(dialog, page, "Continue", Call(dialog, &ChangeNameDialog::PostNick));
        Weighty::Mark(*dialog.AskingButton);
        SpriteButtonListener::PressOnEnter(*dialog.NickInputField, *dialog.AskingButton);
        dialog.TitleText = page.Title("ChangeName");
        page.HeaderPicture("dialogs/header_nickname");
        page.CloseButton();
    });

bool ChangeNameDialog::CanUserChangeName()
{
    return NetworkHelper::IsThereConnection() && !UserIdHelper::Instance().NickName().empty() && !IsNameUsed();
}

void ChangeNameDialog::Ask()
{
    constexpr Vec2 OnSettings{0, 1.5f};
    // The reasons are tried in order, so a player without a name hears that first, even when he is
    // offline. If he has a name and hasn't used his change, only the connection is left to blame.
    if (CanUserChangeName())
        DialogManager::Instance().ShowDialog(Prefab);
    else
        Say(UserIdHelper::Instance().NickName().empty() ? "ChangeNameNoName"
            : IsNameUsed()                              ? "ChangeNameUsed"
                                                        : "Error_Connection",
            OnSettings);
}

/// After a change the settings don't come back.
void ChangeNameDialog::Close()
{
    if (isChanged) DialogManager::Instance().ClearStackWithoutAnimation();
    AskingDialog::Close();
}

void ChangeNameDialog::DialogCreated()
{
    AskingDialog::DialogCreated();
    NickInputField->onChanged = [self = Ref(this)](const std::string&) {
        // The text is cleaned first, so the button is judged by what remains.
        NameField::Clean(*self->NickInputField, MessagePlace);
        self->UpdateContinueButton();
    };
    UpdateContinueButton();
}

void ChangeNameDialog::PlayedIn()
{
    StartRoutine(NameField::HoldKeyboard(NickInputField));
    StartRoutine(Change());
}

void ChangeNameDialog::UpdateContinueButton()
{
    if (NameField::HasName(*NickInputField))
        AskingButton->EnableButton();
    else
        AskingButton->DisableButton();
}

void ChangeNameDialog::PostNick()
{
    // Nothing is set until Change has reached its first Read, and a press before that does
    // nothing.
    if (onContinue) onContinue(true);
}

Routine ChangeNameDialog::Change()
{
    const std::string name = co_await ReadNewName();
    // Without a connection the player stays on the same page and may press again. Tell doesn't
    // turn the page a second time, as its text is already there.
    while (co_await Tell("AreYouSure", "ChangeNameOnce", name) && !NetworkHelper::IsThereConnection())
        Say("Error_Connection");
    isChanged = co_await Send(name);
    // A failure passes an empty name, which makes TurnPage hide the line for it.
    co_await Tell("ChangeName", isChanged ? "NameChanged" : "NameNotChanged", isChanged ? name : "");
    co_await CloseInTurn();
}

// Goes round until a name passes the filter and is entered twice alike. Both entries are trimmed,
// so "Ann " and "Ann" count as the same. After a mismatch the player starts again with the first
// question.
RoutineFor<std::string> ChangeNameDialog::ReadNewName()
{
    for (;;) {
        std::string name = co_await Read("EnterNewName");
        if (!BadWordFilter::Instance().IsWordValid(name, UserSettings::Instance().GetLanguage()))
            Say("Error_InvalidName");
        else if (co_await Read("EnterNewNameAgain") == name)
            co_return name;
        else
            Say("ChangeNameSame");
    }
}

RoutineFor<std::string> ChangeNameDialog::Read(const char* term)
{
    constexpr float Turn = 0.15f;
    Object& description = DescriptionText->GetObject();
    // The text shrinks away, is replaced while it can't be seen, and grows back without being
    // waited for, so the player can type meanwhile. When the same question is repeated nothing
    // moves.
    if (DescriptionText->text != Texts::Get(term)) {
        co_await Tween::Scale(description, 0, Turn);
        DescriptionText->text = Texts::Get(term);
        Tween::Scale(description, 1, Turn).SetEase(Ease::OutBack);
    }
    NickInputField->text.clear();
    // The field has just been emptied, so the button has to be judged again.
    UpdateContinueButton();
    Question<bool> entered;
    onContinue = entered.Answerer();
    co_await entered;
    co_return std::string(Trim(NickInputField->text));
}

RoutineFor<bool> ChangeNameDialog::Tell(const char* title, const char* term, std::string name)
{
    if (DescriptionText->text != Texts::Get(term)) co_await TurnPage(title, term, name);
    // TurnPage leaves the button off, and there is no field any more whose text could switch it
    // on.
    AskingButton->EnableButton();
    Question<bool> read;
    onContinue = read.Answerer();
    co_return co_await read;
}

// Swaps the content while it is scaled to nothing. The field is hidden for good here, so no Read
// can follow in this dialog. The name comes by value because the routine still needs it after its
// first wait.
Routine ChangeNameDialog::TurnPage(const char* title, const char* term, std::string name)
{
    constexpr float Out = 0.15f, In = 0.3f;
    const Ref<DialogFrame> frame = GetObject().Get<DialogFrame>();
    const Ref<Object> page = frame->content->GetObject();
    // Until the page has turned, onContinue still belongs to the question before.
    AskingButton->DisableButton();
    co_await Tween::Scale(*page, 0, Out);
    EnterNameContainer->SetActive(false);
    TitleText->text = Texts::Get(title);
    DescriptionText->text = Texts::Get(term);
    NewNickNameText->text = name;
    NewNickNameText->GetObject().SetActive(!name.empty());
    // The frame has to be measured after the texts and the hidden parts have changed.
    frame->Fit();
    co_await Tween::Scale(*page, 1, In).SetEase(Ease::OutBack, 0.8f);
}

RoutineFor<bool> ChangeNameDialog::Send(std::string name)
{
    // Kept before UpdateNickName replaces it, since the event reports both names.
    const std::string former = UserIdHelper::Instance().NickName();
    LogManager::Debug(LogTags::NameChange, "Changing nickname: {0} -> {1}", former, name);
    const int error = co_await Await(AskServer(ChangeNicknameCommand(name)));
    LogManager::Debug(LogTags::NameChange, error == 0 ? "Nickname changed successfully!" : "Nickname change failed!");
    // The local name stays as it was; the command has already recorded whether the change is used
    // up.
    if (error != 0) co_return false;
    UserIdHelper::Instance().UpdateNickName(name);
    EventSender::SendChangeNameEvent(former, name);
    co_return true;
}

}  // namespace game
