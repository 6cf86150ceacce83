/*
 * Carries out the player's own joining and leaving, locally first and then towards the server.
 */
#include "game/social/teams/TeamMembership.h"

#include "game/backend/batches/CommandManager.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/social/page/TeamsPage.h"
#include "game/social/teams/TeamChangeCommand.h"

namespace game {

void TeamMembership::ShowTeams()
{
    ContainerManager& pages = *MapManager::Instance().CurrentContainerManager;
    // Already there, the tabs he has open aren't reset.
    if (pages.GetActivePage() == MapPage::Social) return;
    TeamsPage& page = TeamsPage::Instance();
    for (const Ref<SubTabs>& container : {page.NotJoinedContainer, page.JoinedContainer})
        container->InitTabs(0);
    pages.SlideTo(MapPage::Social);
}

void TeamMembership::Join(std::int64_t teamId, const std::string& name, int members)
{
    UserIdHelper& user = UserIdHelper::Instance();
    std::int64_t former = user.TeamId();
    // Leaving first puts LEAVE with the former team's id before JOIN in the kept list.
    if (former != 0 && former != teamId) Leave();
    user.UpdateUserTeam(teamId, name, members);
    MapTutorials::CompleteSocialTutorial();
    // For the same team only its name and member count are refreshed; the server has nothing to
    // learn.
    if (former == teamId) return;
    TeamChangeCommand::Keep(TeamChangeCommand::JOIN, user.UserId(), teamId);
    CommandManager::Send(Occasion::TeamJoined);
}

void TeamMembership::Leave()
{
    UserIdHelper& user = UserIdHelper::Instance();
    // Listeners hear of it, and the command takes the team's id, before UpdateUserTeam sets that
    // id to 0.
    Leaving();
    TeamChangeCommand left(TeamChangeCommand::LEAVE, user.UserId(), user.TeamId());
    user.UpdateUserTeam(0, "", 0);
    AskServer(std::move(left));
}

}  // namespace game
