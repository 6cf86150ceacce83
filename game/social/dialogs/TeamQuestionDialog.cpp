#include "game/social/dialogs/TeamQuestionDialog.h"

#include "game/shell/buttons/Weighty.h"
#include "game/social/SocialHelper.h"
#include "game/social/page/SocialLoading.h"

namespace game {

void TeamQuestionDialog::AddButtons(TeamQuestionDialog& dialog, DialogPage& page, const char* yesTerm)
{
    constexpr Vec2 Room{5.8f, 1.2f};
    Screen place = page.Group(Room, "Answer");
    Screen buttons = place.At(0, 0).Row();
    buttons.Button("No", "blue", Call(dialog, &Dialog::Close));
    auto& yes = buttons.Button(yesTerm, "red", Call(dialog, &TeamQuestionDialog::OnYesClick));
    yes.GetObject().SetName("Yes");
    Weighty::Mark(yes);
    dialog.Buttons = buttons.GetObject();
    SocialLoading::AddTo(place.At(0, 0), [dialog = Ref(dialog)] { return dialog->isBusy; });
}

void TeamQuestionDialog::AddWarning(DialogPage& page, const char* term)
{
    constexpr Vec2 Size{5.8f, 1.5f};
    constexpr float Picture = 1.25f;
    Screen warning = page.Group(Size, "Warning");
    warning.At(0, 0).Picture("ui/well", Size);
    warning.At((Picture - Size.x) / 2 + 0.1f, 0).Picture("events/icon_team_tournament", {Picture, Picture});
    auto& text = warning.At(Picture / 2, 0).Text(term, "body", {Size.x - Picture - 0.5f, 1.15f}, 3);
    text.color = Theme::GetColor("bad");
    text.align = Align::Left;
}

void TeamQuestionDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    SocialHelper& social = SocialHelper::Instance();
    social.StateChanged.Listen(*this, [this](SocialState) { CheckPoint(); });
    social.MembersChanged.Listen(*this, &TeamQuestionDialog::CheckPoint);
}

void TeamQuestionDialog::OnYesClick()
{
    if (!isBusy) StartRoutine(Run());
}

Routine TeamQuestionDialog::Run()
{
    isBusy = true;
    Buttons->SetActive(false);
    Question<bool> answer = Execute();
    const bool isDone = co_await answer;
    isBusy = false;
    if (isDone) Succeeded();
    if (isDone || IsPointless()) co_return co_await CloseInTurn();
    Buttons->SetActive(true);
}

bool TeamQuestionDialog::IsPointless() const
{
    return SocialHelper::Instance().State() == SocialState::NotJoinedToAnyTeam;
}

void TeamQuestionDialog::CheckPoint()
{
    if (!isBusy && IsPointless()) StartRoutine(CloseInTurn());
}

}  // namespace game
