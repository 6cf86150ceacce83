/*
 * Builds the question shown before the player leaves his team and, on yes, hands the base class
 * the request to await; whether the tournament warning appears is decided once, while the page is
 * being built.
 */
#include "game/social/dialogs/LeaveTeamDialog.h"

#include "game/social/SocialHelper.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

const Template LeaveTeamDialog::Prefab =
    DialogTemplate<LeaveTeamDialog>("LeaveTeamDialog", [](LeaveTeamDialog& dialog, DialogPage& page) {
        page.Title("LeaveTeam", "red");
        page.CloseButton();
        page.Picture("dialogs/tazlo_sad", {2.6f, 2.86f});
        page.Text("LeaveTeamQuestion", "body", {}, 2);
        if (TeamMembership::IsInTournament()) AddWarning(page, "TournamentLeaveWarning");
        AddButtons(dialog, page, "Leave");
    });

Question<bool> LeaveTeamDialog::Execute()
{
    return SocialHelper::Instance().RequestLeaveTeam();
}

}  // namespace game
