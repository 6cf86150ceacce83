/*
 * Asks the server to let the player into a team, tells him why if it doesn't, and sets up the
 * session, the chat and the stored keys once he is in. Run is the plain join and Try the part that
 * a change of teams shares with it; both go through Join, which repeats the request when the
 * server's idea of his level is out of date. Return joins without explaining a refusal, and falls
 * back to the state of having no team or no connection. Apply takes in the team's data and tells
 * the screens last.
 */
#include "game/social/actions/JoinTeamAction.h"

#include "engine/core/Clock.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/map/pages/LivesPageController.h"
#include "game/publisher/analytics/AnalyticsTags.h"
#include "game/social/SocialHelper.h"
#include "game/social/actions/ChangeTeamAction.h"
#include "game/social/actions/CreateTeamAction.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/connection/UserModule.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

constexpr const char* SocialTeamPendinKey = "social_team_";
constexpr int MostTries = 3;

/// The server thinks that the player hasn't come that far yet.
bool KnowsOldLevel(const SocialReply& reply)
{
    // With an error level of 30, a player at 32 is worth another try, while one at 28 is really
    // too low. The error number is compared first because Level can be read only where there is an
    // error.
    return reply.ErrorNo() == SocialError::WrongLevel && UserModule::GetUserLevelForSocial() >= reply.Error->Level;
}

RoutineFor<SocialReply> Join(Ref<SocialHelper> social, std::int64_t teamId, SocialHelper::Wish wish)
{
    SocialReply reply;
    social->Chat().BeginToJoin(social->JoinedTeam() != nullptr);
    for (int tries = 0; tries < MostTries; ++tries) {
        reply = co_await social->Ask(
            EventSender::JoinedTeam, [=](SocialTeamModule& team) { return team.RequestJoinTeam(teamId); }, wish);
        if (!KnowsOldLevel(reply)) break;
        LogManager::Error(LogTags::JoinTeamAction, "Can not join. Client: {0}. Server:{1}. Message:{2}",
                          UserModule::GetUserLevelForSocial(), reply.Error->Level, reply.Error->ErrorMessage);
        // Sent before the next try, so that the server can judge by the new level. After the third
        // try the reply goes back as it is, and counts as a refusal.
        social->CurrentSession()->User->RequestUpdateMaxLevel();
    }
    co_return reply;
}

/// A leader lets somebody in whenever he likes. Who goes back to his old team reads why the new one didn't take him.
SocialHelper::Wish WishOf(const JoinOrigin& origin)
{
    const bool isOfGame =
        std::string_view(origin.Type) == JoinOrigin::ACCEPT || origin.From == JoinOrigin::REF_JOIN_BACK;
    return isOfGame ? SocialHelper::Wish::OfGame : SocialHelper::Wish::OfPlayer;
}

/// His old team takes him back if this one doesn't let him in at once.
bool HasWayBack(const JoinOrigin& origin)
{
    return std::string_view(origin.Type) == JoinOrigin::CHANGE && origin.From != JoinOrigin::REF_JOIN_BACK;
}

void BeginToWait(SocialHelper& social, std::int64_t teamId, const JoinOrigin& origin)
{
    // Without a row from a list the leader is unknown here, and the statistics get an empty text.
    const std::string leader = origin.Row ? std::to_string(origin.Row->Manager) : "";
    LogManager::Debug(LogTags::BrelmAnalytics, "Event Triggered {0} > TeamId:{1} Manager:{2}", "ClosedTeamRequest",
                      teamId, leader);
    EventSender::SendEventThreaded(AnalyticsTags::CLOSED_TEAM_REQUEST, {}, std::to_string(teamId), leader);
    // For team 42 the key is "social_team_42". Apply removes all keys with this prefix, so joining
    // one team ends the waiting for every other.
    OnceDataHelper::Instance().CompleteKey(JoinTeamAction::GenerateIsPendingKey(teamId));
    SocialHelper::TutorialEnded(true);
    social.PendingChanged(teamId);
}

void Explain(SocialHelper& social, const SocialError& error, std::int64_t teamId, const JoinOrigin& origin)
{
    constexpr const char* Line = "Can not join to team. Error no: {0} Error Msg: {1}";
    LogManager::Debug(LogTags::JoinTeamAction, Line, error.ErrorNo, error.ErrorMessage);
    // On the way back he hears nothing, as he has just read why the new team failed. A closed old
    // team still has to be waited for, so that case is marked as pending.
    if (origin.From == JoinOrigin::REF_JOIN_BACK) {
        if (error.ErrorNo == SocialError::TeamClosed) BeginToWait(social, teamId, origin);
        return;
    }
    switch (error.ErrorNo) {
        case SocialError::TeamFull:
            if (origin.Row && origin.From == JoinOrigin::REF_SUGGESTED)
                EventSender::SendSuggestedTeamFullEvent(teamId, int(Clock::RealTime() - origin.Row->SuggestedTime));
            return SocialHelper::Say("Error_TeamFull");
        case SocialError::TeamClosed:
            // No waiting begins here, because GoOn takes him back to his old team next, and
            // joining that would remove the pending key anyway.
            if (HasWayBack(origin)) return SocialHelper::Say("Error_AlreadyInTeam");
            BeginToWait(social, teamId, origin);
            return SocialHelper::Say("Error_Pending");
        case SocialError::Rejected:
            return SocialHelper::Say("Error_Rejected");
        case SocialError::Kicked:
            return SocialHelper::Say("Error_Kicked");
        case SocialError::WrongLevel:
            return SocialHelper::Say("Error_LowLevel");
        default:
            if (error.ErrorNo > 0) LogManager::Error(LogTags::JoinTeamAction, Line, error.ErrorNo, error.ErrorMessage);
            if (WishOf(origin) == SocialHelper::Wish::OfPlayer) SocialHelper::Say("Error_TryAgain");
    }
}

/// Otherwise he is a member already: he has made the team, or was let in.
bool IsByHand(const JoinOrigin& origin)
{
    const std::string_view type = origin.Type;
    return type == JoinOrigin::JOIN || type == JoinOrigin::CHANGE;
}

}  // namespace

std::string JoinTeamAction::GenerateIsPendingKey(std::int64_t teamId)
{
    return SocialTeamPendinKey + std::to_string(teamId);
}

RoutineFor<bool> JoinTeamAction::Run(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin)
{
    // A join chosen by itself replaces a change under way; otherwise its stored target could still
    // pull him elsewhere later.
    ChangeTeamAction::Forget();
    const SocialReply reply = co_await Try(social, teamId, std::move(origin));
    co_return reply.Ok();
}

RoutineFor<SocialReply> JoinTeamAction::Try(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin)
{
    // Compared before the wait, as a successful join may already have made this his team. Joining
    // the team that he is in already sends no join event.
    const bool isNew = UserIdHelper::Instance().TeamId() != teamId;
    const SocialReply reply = co_await Join(social, teamId, WishOf(origin));
    if (reply.Error) Explain(*social, *reply.Error, teamId, origin);
    // Covers a team just made or a leader's yes, where an error that is no refusal leaves open
    // whether he is in. A change of teams is left out because GoOn tries again by itself.
    if (reply.Error && !IsRefused(reply) && !IsByHand(origin) && !social->JoinedTeam())
        social->CurrentSession()->TryAgainForAWhile();
    if (reply.Ok() && isNew) EventSender::SendTeamJoinEvent(social->Figures(), origin.Type, origin.From);
    if (reply.Ok()) social->ReportName(teamId, EventSender::JoinedTeam);
    co_return reply;
}

bool JoinTeamAction::IsRefused(const SocialReply& reply)
{
    switch (reply.ErrorNo()) {
        case SocialError::TeamFull:
        case SocialError::TeamClosed:
        case SocialError::Rejected:
        case SocialError::Kicked:
        case SocialError::WrongLevel:
            return true;
        default:
            return false;
    }
}

Routine JoinTeamAction::Return(Ref<SocialHelper> social, std::int64_t teamId)
{
    ChangeTeamAction::Forget();
    const SocialReply reply = co_await Join(social, teamId, SocialHelper::Wish::OfGame);
    // An answer that nobody waits for any more counts, too.
    if (reply.Ok() || social->JoinedTeam() || !social->CurrentSession()->IsAuthenticated) co_return;
    // A refusal is final. After another error, a session that does go on trying decides instead,
    // and the present state stays until then.
    if (reply.Error && !IsRefused(reply) && social->CurrentSession()->TryAgainForAWhile()) co_return;
    // Without an error, or when sent to another host, nothing says that he is out, so his stored
    // team and chat are kept and the state becomes NoConnection.
    const bool isOut = reply.Error && reply.ErrorNo() != SocialError::OtherHost;
    if (isOut) {
        UserIdHelper::Instance().UpdateUserTeam(0, "", 0);
        social->Chat().ClearAll();
    }
    social->SwitchState(isOut ? SocialState::NotJoinedToAnyTeam : SocialState::NoConnection);
}

void JoinTeamAction::Apply(SocialHelper& social, const JoinData& data)
{
    LogManager::Debug(LogTags::JoinTeamAction, "Joined to team: {0}", data.CurrentTeam.ToString());
    SocialSession& session = *social.CurrentSession();
    const std::int64_t user = UserIdHelper::Instance().UserId();
    // Has to be read before the next line fills JoinedTeam, or it would be false each time.
    const bool wasAway = !session.JoinedTeam;
    session.JoinedTeam = data.CurrentTeam;
    // Refers to the session's copy, so what is forgotten below changes that one and leaves the
    // received data as it was.
    Team& team = *session.JoinedTeam;
    team.ForgetHelpBefore(MorvexDateTime::GetServerWeek());
    if (session.CurrentSocialUser) session.CurrentSocialUser->TeamId = team.Id;
    // Needs the leader from the team just received, to settle a team that was made but not yet
    // paid for.
    CreateTeamAction::Found(team);
    OnceDataHelper::Instance().RemoveAllStartingWith(SocialTeamPendinKey);
    OnceDataHelper::Instance().CompleteKey(LivesPageController::JoinTeamOnceKey);
    ChangeTeamAction::Arrive(team.Id);
    TeamMembership::Join(team.Id, team.Name, int(team.Members.size()));

    session.TeamModule->RequestOnlineUsers();
    session.TeamModule->RequestNextInboxItem();
    auto own = team.Helps.find(user);
    // With a next time of 900 at server time 600 the wait is known and goes straight to the chat.
    // From 900 on, or without an entry of his own, the server is asked about his requests.
    if (own != team.Helps.end() && own->second.NextTime > data.ServerTime)
        social.Chat().SetAskLifeTime(data.ServerTime, own->second.NextTime);
    else
        session.TeamModule->RequestMyLifeRequests();
    std::vector<std::int64_t> inLeague;
    for (auto& [id, member] : team.Members)
        if (member.MaxLevelReached >= ServerInfoDataHelper::Instance().MaxLevel()) inLeague.push_back(id);
    session.AskLeagueScores(inLeague);

    social.Chat().Fill(data.Messages);
    if (wasAway) social.Chat().GiveBackUnheard();
    // The signals come after the session and the chat are filled, so that a screen which reads
    // them on being told finds the new team.
    social.PendingChanged(0);
    social.TeamChanged();
    social.SwitchState(SocialState::JoinedToTeam);
    SocialHelper::TutorialEnded(true);
}

}  // namespace game
