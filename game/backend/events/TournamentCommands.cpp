/*
 * Asks where the player or the team stands in a tournament, and passes the answer to the live
 * event only while it still fits. Both status commands drop a stale answer first and then share
 * one check of its status. Their result is true only when the event has been updated.
 */
#include "game/backend/events/TournamentCommands.h"

#include "game/backend/events/GetEventsCommand.h"
#include "game/backend/features/ILiveEvents.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/GameLinks.h"

namespace game {

namespace {

/// Both tournaments answer in the same way.
template <class Event, class Answer>
bool Take(Event* event, const Answer& answer)
{
    LogManager::Debug(LogTags::Events, "{0} - status {1}, group {2}", answer.GetTypeName(), answer.status(),
                      answer.groupid());
    // With no event, or an error as the answer, whatever the event knew stays as it was.
    if (!event || answer.status() == Event::StatusError) return false;
    if (answer.status() == Event::StatusThrottled) {
        // The event learns that it asked too often, but the result is false, as no new standing
        // was taken.
        event->ThrottledByBackend();
        return false;
    }
    event->UpdateFromBackend(answer);
    return true;
}

}  // namespace

void StGetStatusCommand::Write(wire::StStatusMessage& message)
{
    message.set_groupid(groupId);
    message.set_withlist(withList);
}

bool StGetStatusCommand::Succeeded(const wire::StStatusResponseMessage& answer)
{
    // Set before the checks: CallBack needs to know that an answer came, even one that is stale or
    // refused.
    answered = true;
    return !IsStale() && Take(ILiveEvents::Get().StarTournament(), answer);
}

void StGetStatusCommand::CallBack()
{
    CommandFor::CallBack();
    if (answered && GetEventsCommand::TakeWaitingMap()) GameLinks::StartMapAnimations();
}

void TtGetStatusCommand::Write(wire::TtStatusMessage& message)
{
    message.set_eventid(eventId);
    message.set_groupid(groupId);
    message.set_teamid(teamId);
}

bool TtGetStatusCommand::Succeeded(const wire::TtStatusResponseMessage& answer)
{
    ITeamTournamentEvent* event = ILiveEvents::Get().TeamTournament();
    // Another tournament may have begun since, or the player have left the team.
    bool current = event && event->EventId() == eventId && UserIdHelper::Instance().TeamId() == teamId;
    return !IsStale() && current && Take(event, answer);
}

void TtClaimCommand::Write(wire::TtClaimMessage& message)
{
    message.set_eventid(eventId);
    message.set_rank(rank);
}

}  // namespace game
