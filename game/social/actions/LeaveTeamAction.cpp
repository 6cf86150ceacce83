/*
 * Asks the server to let the player out of his team and, as a separate step, clears what the game
 * holds about that team. Run sends the request and returns whether it succeeded, without resetting
 * the joined team itself. LeaveUser does the local part, also when he was kicked.
 */
#include "game/social/actions/LeaveTeamAction.h"

#include "game/core/logging/LogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

RoutineFor<bool> LeaveTeamAction::Run(Ref<SocialHelper> social, SocialHelper::Wish wish, std::function<void()> asks)
{
    auto request = [=](SocialTeamModule& team) {
        if (asks) asks();
        return team.RequestLeaveTeam();
    };
    const SocialReply reply = co_await social->Ask({}, request, wish);
    if (reply.Error) {
        LogManager::Error(LogTags::LeaveTeamAction, "Can not leave team. Error no: {0} Error Msg: {1}",
                          reply.Error->ErrorNo, reply.Error->ErrorMessage);
        if (wish == SocialHelper::Wish::OfPlayer) SocialHelper::Say("Error_TryAgain");
        // Everybody may leave: the server thinks that he isn't there.
        if (reply.ErrorNo() > 0 && reply.ErrorNo() != SocialError::OtherHost) social->CurrentSession()->TryAgain();
    }
    co_return reply.Ok();
}

void LeaveTeamAction::LeaveUser(SocialHelper& social, const SocialUser& user, bool isKicked)
{
    SocialSession& session = *social.CurrentSession();
    session.CurrentSocialUser = user;
    // The new user is stored even without a team. A second call ends here, so the leave event and
    // the message don't come twice.
    if (!session.JoinedTeam) return;
    LogManager::Debug(LogTags::LeaveTeamAction, "Leaved from team: {0}", user.ToString());
    EventSender::SendTeamLeaveEvent(social.Figures(), user.Id, isKicked);
    // The team, its online users and its chat go before TeamChanged and SwitchState, so that
    // whoever reacts to those finds it gone already.
    session.JoinedTeam.reset();
    session.OnlineUsers.clear();
    TeamMembership::Leave();
    social.Chat().ClearAll();
    social.TeamChanged();
    social.SwitchState(SocialState::NotJoinedToAnyTeam);
    if (isKicked) SocialHelper::Say("RemovedFromTeam");
}

}  // namespace game
