/*
 * Shows a team with its members and lets the player join it. ShowTeamInfoFromParent opens the
 * dialog and starts Load, which uses a reply the caller already has or asks the server. Until
 * ShowTeamInfo has stored teamInfo, the list shows its loading sign and the join button is
 * disabled. A click is checked against the obstacles and then, once the dialog has closed, leads
 * either to the join request or, for a member of another team, to the question about changing.
 */
#include "game/social/dialogs/TeamInfoJoinDialog.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/map/MapManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/boards/LeaderboardPageController.h"
#include "game/social/dialogs/ChangeTeamDialog.h"
#include "game/social/page/SocialLoading.h"
#include "game/social/teams/TeamInfoCommands.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

constexpr float ListWidth = 7.9f;

/// Tall screens show more members.
float ListHeight()
{
    constexpr float Usual = 5, UsualShape = 1.7787265f, PartForList = 0.6f;
    // With a width of 10 the usual height is about 17.79; a height of 20 is 2.21 more, of which
    // 0.6 goes to the list, giving about 6.33. Wider shapes never get less than 5.
    return Usual + std::max(0.f, CameraHelper::Height - UsualShape * CameraHelper::Width) * PartForList;
}

}  // namespace

const Template TeamInfoJoinDialog::Prefab = DialogTemplate<TeamInfoJoinDialog>(
    "TeamInfoJoinDialog",
    [](TeamInfoJoinDialog& dialog, DialogPage& page) {
        dialog.ReferenceWidth = 9.1f;
        page.Title("TeamInfo");
        page.CloseButton();
        dialog.Card = TeamCard::AddTo(page);
        dialog.Members = MemberList::AddTo(page, {6.9f, ListHeight()}, Layer::Dialogs);
        Screen list = page.On(dialog.Members->GetObject());
        SocialLoading::AddTo(list, [dialog = Ref(dialog)] { return !dialog->teamInfo; });
        dialog.JoinButton = page.Button("Join", "wideGreen", Call(dialog, &TeamInfoJoinDialog::OnJoinClick));
        dialog.JoinButton->GetObject().SetName("JoinTeam");
        dialog.JoinButton->DisableButton();
    },
    "dialog", ListWidth);

void TeamInfoJoinDialog::ShowTeamInfoFromParent(std::int64_t teamId, JoinOrigin origin, std::optional<Reply> known)
{
    auto* dialog = DialogManager::Instance().ShowDialog<TeamInfoJoinDialog>(Prefab);
    dialog->origin = std::move(origin);
    dialog->StartRoutine(dialog->Load(teamId, std::move(known)));
}

Routine TeamInfoJoinDialog::Load(std::int64_t teamId, std::optional<Reply> known)
{
    if (known) Card->Show(TeamProfile(*known));
    std::optional<Reply> reply = known;
    if (!known) reply = co_await AskServer(GetTeamInfoCommand(int(teamId)));
    // A reply passed in by the caller goes through the same check as one from the server. Either
    // way a missing team is reported and the dialog closes by itself.
    if (!reply || !reply->has_teaminfo()) {
        SocialHelper::Say("Error_TeamInfo");
        co_return co_await CloseInTurn();
    }
    ShowTeamInfo(*reply);
}

void TeamInfoJoinDialog::ShowTeamInfo(const Reply& reply)
{
    TeamProfile team(reply);
    // From here on the loading sign is gone and OnJoinClick takes clicks, as both look at whether
    // teamInfo has a value.
    teamInfo = reply.teaminfo();
    Card->Show(team);
    LeaderboardPageController::UpdateTeamScore(teamInfo->id(), team.Score);
    Members->Show(std::move(team.Members));
    JoinButton->EnableButton();
}

const char* TeamInfoJoinDialog::Obstacle() const
{
    const std::int64_t own = UserIdHelper::Instance().TeamId();
    const int won = LevelHelper::Instance().GetHighestLevelUserWon();
    // The first obstacle found is the one the player is told, so the order matters: for a full
    // team that is also his own he hears that it is full. teamInfo must have a value here, which
    // OnJoinClick checks before calling.
    if (!NetworkHelper::IsThereConnection()) return "Error_Connection";
    if (won < SocialHelper::FirstLevel) return "Error_PassLevel";
    if (teamInfo->count() >= Team::Capacity) return "Error_TeamFull";
    if (teamInfo->id() == own) return "Error_SameTeam";
    // The level he has reached is one above the highest he has won: for a team that requires 100,
    // having won 99 is enough, 98 is not.
    if (won + 1 < teamInfo->level()) return "Error_LowLevel";
    // A closed team stops only a player who is in another team. Without a team he passes, and the
    // request goes to the server.
    return own != 0 && teamInfo->isclosed() ? "Error_AlreadyInTeam" : nullptr;
}

void TeamInfoJoinDialog::OnJoinClick()
{
    constexpr Vec3 Above{0, 2};
    if (!teamInfo) return;
    if (const char* obstacle = Obstacle())
        return MapManager::Instance().ShowErrorMessageAtPosition(Texts::Get(obstacle),
                                                                 JoinButton->GetObject().Position() + Above);
    // Membership is read at the click, not when the dialog has closed. The action still uses
    // teamInfo and origin of this dialog, so it has to run while the object exists.
    OnDialogClosedAction = [this, isInTeam = UserIdHelper::Instance().TeamId() != 0] {
        if (isInTeam) return ChangeTeamDialog::Ask(*teamInfo, origin);
        ShowTeamsPage();
        SocialHelper::Instance().JoinToTeam(teamInfo->id(), origin);
    };
    Close();
}

void TeamInfoJoinDialog::ShowTeamsPage()
{
    DialogManager::Instance().ClearAll();
    TeamMembership::ShowTeams();
}

}  // namespace game
