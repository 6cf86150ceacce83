/*
 * Lets the leader change the description, required level and type of his team, while badge and
 * name are only shown. The fields are filled from the joined team when the dialog is created, and
 * saving sends them to the server and waits. After a success the old and new values go to the
 * statistics and the dialog closes; cancelling leads back to the team's info instead. Changes of
 * state or members close it once the player has no say in the team any more.
 */
#include "game/social/dialogs/TeamEditDialog.h"

#include "game/core/TextParts.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/publisher/analytics/records/JsonTeamData.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/TeamInfoDialog.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/TextFields.h"

namespace game {

namespace {

constexpr float Width = 6.7f;

}  // namespace

const Template TeamEditDialog::Prefab = DialogTemplate<TeamEditDialog>(
    "TeamEditDialog",
    [](TeamEditDialog& dialog, DialogPage& page) {
        dialog.ReferenceWidth = 9.1f;
        page.Title("EditTeam");
        // Replaces the plain close, so that this button leads back to TeamInfoDialog just as
        // "Cancel" does.
        page.CloseButton().OnClick = Call(dialog, &TeamEditDialog::OnCancelClick);
        Screen team = page.Group({Width, 1.5f}, "Team");
        dialog.BadgeSpriteRenderer = team.At(-2.6f, 0).Picture("ui/icon_team", {1.45f, 1.5f});
        dialog.TeamName = team.At(0.85f, 0).Value("", "headline", {5, 0.8f});
        dialog.TeamName->align = Align::Left;
        dialog.TeamName->markup = false;
        dialog.DescriptionInput = page.Input("Description", Width, DescriptionField::MostCharacters, 1.75f, "...");
        dialog.LevelSlider = CreateTeamLevelSlider::AddTo(page, Width);
        dialog.TypeSlider = CreateTeamTypeSlider::AddTo(page, Width);
        Screen buttons = AskingDialog::AddAskingRow(dialog, page, Width);
        buttons.Button("Cancel", "blue", Call(dialog, &TeamEditDialog::OnCancelClick));
        buttons.Button("Save", "green", Call(dialog, &TeamEditDialog::OnSaveClick));
    },
    "dialog", 7.9f);

void TeamEditDialog::DialogCreated()
{
    AskingDialog::DialogCreated();
    DescriptionInput->onChanged = [self = Ref(this)](const std::string&) {
        DescriptionField::Clean(*self->DescriptionInput);
    };
    SocialHelper& social = SocialHelper::Instance();
    // Without a joined team the fields stay as they were built; OnSaveClick refuses to save then.
    if (const Team* team = social.JoinedTeam()) Fill(*team);
    auto leaveToOthers = [this] {
        SocialHelper& social = SocialHelper::Instance();
        // A missing team alone isn't a reason to close: in states other than NotJoinedToAnyTeam it
        // may just not be known, and what the player typed would be lost. Only a known team that
        // he doesn't lead counts.
        if (social.State() == SocialState::NotJoinedToAnyTeam || (social.JoinedTeam() && !social.IsLeader()))
            StartRoutine(CloseInTurn());
    };
    // Captured by value, since leaveToOthers is a local that is gone by the time the event comes.
    social.StateChanged.Listen(*this, [=](SocialState) { leaveToOthers(); });
    social.MembersChanged.Listen(*this, leaveToOthers);
}

void TeamEditDialog::Fill(const Team& team)
{
    BadgeSpriteRenderer->sprite = Badges::GetBadge(team.Badge);
    TeamName->text = team.Name;
    DescriptionInput->text = team.Desc;
    LevelSlider->Force(int(team.Level));
    TypeSlider->Force(team.Closed);
}

void TeamEditDialog::OnCancelClick()
{
    OnDialogClosedAction = [] { DialogManager::Instance().ShowDialog(TeamInfoDialog::Prefab); };
    Close();
}

void TeamEditDialog::OnSaveClick()
{
    if (IsAsking()) return;
    // Save dereferences JoinedTeam at once, so this check has to stay in front of it.
    if (!SocialHelper::Instance().JoinedTeam()) return SocialHelper::Say("Error_TryAgain");
    StartRoutine(Save());
}

Routine TeamEditDialog::Save()
{
    // A copy, not a reference: the joined team may change during the request, and Report needs the
    // values from before it.
    const Team before = *SocialHelper::Instance().JoinedTeam();
    DescriptionInput->Blur();
    const bool isSaved = co_await Await(SocialHelper::Instance().EditTeamRequest(
        std::string(Trim(DescriptionInput->text)), LevelSlider->Level, TypeSlider->IsClosed));
    // After a failure the dialog stays open with everything the player entered.
    if (!isSaved) co_return;
    Report(before, *SocialHelper::Instance().JoinedTeam());
    co_await CloseInTurn();
}

void TeamEditDialog::Report(const Team& before, const Team& after)
{
    auto changes = std::make_shared<JsonTeamEdit>();
    changes->country = after.Country;
    changes->badge_id = after.Badge;
    changes->team_description = RegexLib::GetAvailableCharacters(after.Desc);
    changes->team_description_before = RegexLib::GetAvailableCharacters(before.Desc);
    changes->required_level = int(after.Level);
    changes->required_level_before = int(before.Level);
    changes->team_type_before = before.Closed;
    // The new type travels as an argument of its own; the record is given only the former one.
    EventSender::SendTeamEditEvent(std::move(changes), after.Closed, after.Id);
}

}  // namespace game
