/*
 * Writes the two calls about the team chest and hands their results to TeamChestEventManager. Both
 * carry the event and team they were built for, not those of the moment they are sent. A status
 * answer is saved if it still fits the player's team, and CallBack lets a waiting map go on.
 */
#include "game/events/teamchest/TeamChestCommands.h"

#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/shell/GameLinks.h"

namespace game {

void TcGetStatusCommand::Write(wire::TcStatusMessage& message)
{
    message.set_eventid(eventId);
    message.set_teamid(teamId);
}

bool TcGetStatusCommand::Succeeded(const wire::TcStatusResponseMessage& answer)
{
    // Set before the answer is judged: a waiting map goes on even when the answer can't be used.
    answered = true;
    LogManager::Debug(LogTags::Events, "Team chest {0} - {1} - {2}/{3} for team {4}", answer.eventid(), answer.status(),
                      answer.progress(), answer.target(), answer.teaminfo().id());
    auto* chest = LiveEvent<TeamChestEventManager>();
    // The player may have left the team since.
    bool current = chest && UserIdHelper::Instance().TeamId() == teamId;
    if (!current || !answer.has_teaminfo() || answer.status() == TeamChestEventManager::ChestStatusError) return false;
    chest->PersistTeamChestInfo(answer);
    return true;
}

void TcGetStatusCommand::CallBack()
{
    CommandFor::CallBack();
    if (focusIn && answered) GameLinks::StartMapAnimations();
}

void TcClaimCommand::Write(wire::TcClaimMessage& message)
{
    message.set_eventid(eventId);
    message.set_teamid(teamId);
}

bool TcClaimCommand::Succeeded(const wire::TcClaimResponseMessage&)
{
    TeamChestEventManager::ClaimRewardsSynced();
    return true;
}

}  // namespace game
