/*
 * Shows the player's own team on a card, with a button to leave it and one to edit it that is
 * there for its leader only. Fill runs at creation and again when the team or its members change.
 * Both buttons close this dialog first and open the next one from the close action.
 */
#include "game/social/dialogs/TeamInfoDialog.h"

#include "game/shell/dialogs/DialogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/boards/LeaderboardPageController.h"
#include "game/social/dialogs/LeaveTeamDialog.h"
#include "game/social/dialogs/TeamEditDialog.h"

namespace game {

const Template TeamInfoDialog::Prefab = DialogTemplate<TeamInfoDialog>(
    "TeamInfoDialog",
    [](TeamInfoDialog& dialog, DialogPage& page) {
        dialog.ReferenceWidth = 9.1f;
        page.Title("MyTeam");
        page.CloseButton();
        dialog.Card = TeamCard::AddTo(page);
        Screen buttons = page.Row();
        buttons.Button("Leave", "red", Call(dialog, &TeamInfoDialog::OnLeaveClick));
        dialog.EditButtonContainer =
            buttons.Button("Edit", "green", Call(dialog, &TeamInfoDialog::OnEditClick)).GetObject();
    },
    "dialog", 7.9f);

void TeamInfoDialog::DialogCreated()
{
    DefaultDialog::DialogCreated();
    SocialHelper& social = SocialHelper::Instance();
    social.TeamChanged.Listen(*this, &TeamInfoDialog::Fill);
    social.MembersChanged.Listen(*this, &TeamInfoDialog::Fill);
    social.StateChanged.Listen(*this, [this](SocialState state) {
        // Other states leave the dialog open with the card as it was last filled.
        if (state == SocialState::NotJoinedToAnyTeam) StartRoutine(CloseInTurn());
    });
    Fill();
}

/// Nothing is known of it until the connection is there.
void TeamInfoDialog::Fill()
{
    const SocialHelper& social = SocialHelper::Instance();
    EditButtonContainer->SetActive(social.IsLeader());
    // Showing or hiding the edit button changes how many buttons share the row, so the row has to
    // be laid out again.
    EditButtonContainer->GetInParents<Stack>()->Arrange();
    const Team* team = social.JoinedTeam();
    if (!team) return;
    Card->Show(TeamProfile(*team));
    LeaderboardPageController::UpdateTeamScore(team->Id, team->Score());
}

void TeamInfoDialog::OnLeaveClick()
{
    GoOnTo(LeaveTeamDialog::Prefab);
}

void TeamInfoDialog::OnEditClick()
{
    GoOnTo(TeamEditDialog::Prefab);
}

void TeamInfoDialog::GoOnTo(const Template& next)
{
    // Captured by reference and used only after GoOnTo has returned, so next must outlive the
    // dialog. The callers pass static Prefabs; a temporary would dangle.
    OnDialogClosedAction = [&next] { DialogManager::Instance().ShowDialog(next); };
    Close();
}

}  // namespace game
