/*
 * Asks whether the player wants to swap his team for another, and starts the change through
 * SocialHelper. Ask shows the dialog and fills in both teams; Execute then hands over the new
 * team's id and the origin. A change may be left half done, so Close turns it back unless
 * IsPointless says that there is nothing left to change.
 */
#include "game/social/dialogs/ChangeTeamDialog.h"

#include "game/core/identity/UserIdHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/actions/ChangeTeamAction.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/TeamInfoJoinDialog.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

/// Badge and name, one below the other.
void AddTeam(Screen& teams, Ref<SpriteRenderer>& badge, Ref<TextRenderer>& name)
{
    constexpr Vec2 Size{2.5f, 2.9f};
    Screen team = teams.Group(Size, "Team");
    badge = team.At(0, 0.4f).Picture("ui/icon_team", {1.9f, 1.95f});
    name = team.At(0, -1.05f).Value("", "headline", {Size.x, 0.65f});
    // Team names are shown as they are, so that signs in them aren't taken for markup.
    name->markup = false;
}

}  // namespace

const Template ChangeTeamDialog::Prefab =
    DialogTemplate<ChangeTeamDialog>("ChangeTeamDialog", [](ChangeTeamDialog& dialog, DialogPage& page) {
        page.Title("ChangeTeam", "orange");
        page.CloseButton();
        Screen teams = page.Row(0.05f);
        AddTeam(teams, dialog.OldBadgeSprite, dialog.CurrentTeamName);
        teams.Picture("ui/icon_arrow", {0.9f, 0.9f});
        AddTeam(teams, dialog.NewBadgeSprite, dialog.NewTeamName);
        page.Text("ChangeTeamQuestion", "body", {}, 2);
        // Decided while the page is built; a tournament that starts later adds no warning to an
        // open dialog.
        if (TeamMembership::IsInTournament()) AddWarning(page, "TournamentLeaveWarning");
        AddButtons(dialog, page, "Change");
    });

void ChangeTeamDialog::Ask(const wire::TeamInfo& newTeam, JoinOrigin origin)
{
    // Comes first because the texts and pictures filled in below are made with the page.
    auto* dialog = DialogManager::Instance().ShowDialog<ChangeTeamDialog>(Prefab);
    dialog->newTeamId = newTeam.id();
    dialog->origin = std::move(origin);
    dialog->CurrentTeamName->text = UserIdHelper::Instance().TeamName();
    dialog->NewTeamName->text = newTeam.name();
    dialog->NewBadgeSprite->sprite = Badges::GetBadge(newTeam.badge());
    // The old badge is known only with a joined team at hand; otherwise the plain team icon from
    // AddTeam stays.
    if (const Team* team = SocialHelper::Instance().JoinedTeam())
        dialog->OldBadgeSprite->sprite = Badges::GetBadge(team->Badge);
}

/// The line may have broken on the way, and he doesn't try again.
void ChangeTeamDialog::Close()
{
    // After a change that worked, the saved team is already the new one, say 7 and 7, so nothing
    // is turned back.
    if (!IsPointless()) ChangeTeamAction::TurnBack();
    TeamQuestionDialog::Close();
}

Question<bool> ChangeTeamDialog::Execute()
{
    return SocialHelper::Instance().ChangeTeam(newTeamId, origin);
}

bool ChangeTeamDialog::IsPointless() const
{
    // He may have joined, and only the answer was lost.
    return UserIdHelper::Instance().TeamId() == newTeamId || TeamQuestionDialog::IsPointless();
}

void ChangeTeamDialog::Succeeded()
{
    TeamInfoJoinDialog::ShowTeamsPage();
}

}  // namespace game
