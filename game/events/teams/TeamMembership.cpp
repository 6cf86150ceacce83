/*
 * Carries a change of team through to the player's data, the server and the team events. Both ways
 * update the local team first, then send the change and let the events start over, and notify the
 * listeners last. Join runs a complete Leave for a former team before it sets the new one.
 */
#include "game/events/teams/TeamMembership.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/events/TeamChestCommands.h"
#include "game/backend/events/TournamentCommands.h"
#include "game/backend/social/TeamChangeCommand.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/events/live/GeneralEventManager.h"

namespace game {

bool TeamMembership::CanTakePart()
{
    return IsOffered || FastPropertiesHelper::Instance().IsInSocialTeam();
}

void TeamMembership::Join(std::int64_t teamId, const std::string& name, int members)
{
    UserIdHelper& user = UserIdHelper::Instance();
    std::int64_t former = user.TeamId();
    if (former == teamId) return;
    if (former != 0) Leave();
    user.UpdateUserTeam(teamId, name, members);
    FastPropertiesHelper::Instance().SetIsInSocialTeam(true);
    Batch batch(TeamChangeCommand(TeamChangeCommand::JOIN, user.UserId(), teamId));
    GeneralEventManager& events = GeneralEventManager::Instance();
    if (auto* chest = events.TeamChest()) chest->LeaveTeam();
    // Looked up again, because LeaveTeam removes a chest event that is already over.
    if (auto* chest = events.TeamChest()) batch.Add(TcGetStatusCommand(teamId, chest->EventId(), false));
    if (auto* event = events.TeamTournament())
        batch.Add(TtGetStatusCommand(event->EventId(), event->GroupId(), teamId));
    BackendCaller::Instance().Send(std::move(batch));
    events.Changed();
}

void TeamMembership::Leave()
{
    UserIdHelper& user = UserIdHelper::Instance();
    // Kept for the LEAVE command, since the next line sets the team to 0.
    std::int64_t former = user.TeamId();
    user.UpdateUserTeam(0, "", 0);
    FastPropertiesHelper::Instance().SetIsInSocialTeam(false);
    BackendCaller::Instance().Send(Batch(TeamChangeCommand(TeamChangeCommand::LEAVE, user.UserId(), former)));
    GeneralEventManager& events = GeneralEventManager::Instance();
    if (auto* chest = events.TeamChest()) chest->LeaveTeam();
    // Leaving after the tournament has got past StatusOpen disables the player for it; before that
    // he may still take part with another team.
    if (auto* event = events.TeamTournament()) event->LeaveTeam(event->Status() > ITeamTournamentEvent::StatusOpen);
    events.Changed();
}

}  // namespace game
