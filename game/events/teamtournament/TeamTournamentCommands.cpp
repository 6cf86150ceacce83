/*
 * Writes the status and claim requests of the team tournament, and passes a status answer on to
 * the live event if it still fits.
 */
#include "game/events/teamtournament/TeamTournamentCommands.h"

#include "game/core/identity/UserIdHelper.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/ranking/TournamentStatus.h"
#include "game/events/teamtournament/TeamTournamentEventManager.h"

namespace game {

void TtGetStatusCommand::Write(wire::TtStatusMessage& message)
{
    message.set_eventid(eventId);
    message.set_groupid(groupId);
    message.set_teamid(teamId);
}

bool TtGetStatusCommand::Succeeded(const wire::TtStatusResponseMessage& answer)
{
    auto* event = LiveEvent<TeamTournamentEventManager>();
    // Another tournament may have begun since, or the player have left the team.
    bool current = event && event->EventId() == eventId && UserIdHelper::Instance().TeamId() == teamId;
    // The tests come before TakeStatus, so an answer that is stale or meant for another event or
    // team changes nothing and counts as not succeeded.
    return !IsStale() && current && TakeStatus(event, answer);
}

void TtClaimCommand::Write(wire::TtClaimMessage& message)
{
    message.set_eventid(eventId);
    message.set_rank(rank);
}

}  // namespace game
