/*
 * The common course of questions about the player's team. A yes starts Run, which awaits the
 * derived class's Execute and closes the dialog after a success; after a failure it stays open for
 * another try. Changes of state or members may close it too, but not during a request.
 */
#include "game/social/dialogs/TeamQuestionDialog.h"

#include "game/shell/buttons/Weighty.h"
#include "game/social/SocialHelper.h"

namespace game {

void TeamQuestionDialog::AddButtons(TeamQuestionDialog& dialog, DialogPage& page, const char* yesTerm)
{
    Screen buttons = AddAskingRow(dialog, page, 5.8f);
    buttons.Button("No", "blue", Call(dialog, &Dialog::Close));
    auto& yes = buttons.Button(yesTerm, "red", Call(dialog, &TeamQuestionDialog::OnYesClick));
    yes.GetObject().SetName("Yes");
    Weighty::Mark(yes);
}

void TeamQuestionDialog::AddWarning(DialogPage& page, const char* term)
{
    constexpr Vec2 Size{5.8f, 1.5f};
    constexpr float Picture = 1.25f;
    Screen warning = page.Group(Size, "Warning");
    warning.At(0, 0).Picture("ui/well", Size);
    // The picture sits 0.1 inside the left edge, from -2.8 to -1.55; the text takes the room from
    // -1.4 to 2.65.
    warning.At((Picture - Size.x) / 2 + 0.1f, 0).Picture("events/icon_team_tournament", {Picture, Picture});
    auto& text = warning.At(Picture / 2, 0).Text(term, "body", {Size.x - Picture - 0.5f, 1.15f}, 3);
    text.color = Theme::GetColor("bad");
    text.align = Align::Left;
}

void TeamQuestionDialog::DialogCreated()
{
    AskingDialog::DialogCreated();
    SocialHelper& social = SocialHelper::Instance();
    social.StateChanged.Listen(*this, [this](SocialState) { CheckPoint(); });
    social.MembersChanged.Listen(*this, &TeamQuestionDialog::CheckPoint);
}

void TeamQuestionDialog::OnYesClick()
{
    if (!IsAsking()) StartRoutine(Run());
}

Routine TeamQuestionDialog::Run()
{
    const bool isDone = co_await Await(Execute());
    if (isDone) Succeeded();
    // CheckPoint ignores changes that come during a request, so a team lost meanwhile has to be
    // noticed here, even when the request failed.
    if (isDone || IsPointless()) co_await CloseInTurn();
}

bool TeamQuestionDialog::IsPointless() const
{
    return SocialHelper::Instance().State() == SocialState::NotJoinedToAnyTeam;
}

void TeamQuestionDialog::CheckPoint()
{
    if (!IsAsking() && IsPointless()) StartRoutine(CloseInTurn());
}

}  // namespace game
