/*
 * Asks the server for the player's state in the star tournament and passes the answer to the
 * running event.
 */
#include "game/events/startournament/StarTournamentCommands.h"

#include "game/events/live/GeneralEventManager.h"
#include "game/events/live/GetEventsCommand.h"
#include "game/events/ranking/TournamentStatus.h"
#include "game/events/startournament/StarTournamentEventManager.h"
#include "game/shell/GameLinks.h"

namespace game {

void StGetStatusCommand::Write(wire::StStatusMessage& message)
{
    message.set_groupid(groupId);
    message.set_withlist(withList);
}

bool StGetStatusCommand::Succeeded(const wire::StStatusResponseMessage& answer)
{
    // Set even if the answer is stale or refused below: CallBack needs to know only that one came.
    answered = true;
    return !IsStale() && TakeStatus(LiveEvent<StarTournamentEventManager>(), answer);
}

void StGetStatusCommand::CallBack()
{
    CommandFor::CallBack();
    // Without an answer TakeWaitingMap isn't called at all, so a waiting map isn't used up.
    if (answered && GetEventsCommand::TakeWaitingMap()) GameLinks::StartMapAnimations();
}

}  // namespace game
