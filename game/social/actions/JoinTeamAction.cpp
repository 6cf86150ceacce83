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
#include "game/social/actions/CreateTeamAction.h"
#include "game/social/actions/LeaveTeamAction.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/connection/UserModule.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

constexpr const char* SocialTeamPendinKey = "social_team_";
constexpr int MostTries = 3;

/// The player is on the way to a team, from this other one, which would take him back. Also after a kill.
Stored<std::int64_t> changesTo{"TeamChangesTo", 0, ClearedBy::AccountChange},
    changesFrom{"TeamChangesFrom", 0, ClearedBy::AccountChange};

void KeepChange(std::int64_t to, std::int64_t from)
{
    changesTo = to;
    changesFrom = from;
}

/// The server thinks that the player hasn't come that far yet.
bool KnowsOldLevel(const SocialReply& reply)
{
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
        social->CurrentSession()->User->RequestUpdateMaxLevel();
    }
    co_return reply;
}

/// A leader lets somebody in whenever he likes.
SocialHelper::Wish WishOf(const JoinOrigin& origin)
{
    return std::string_view(origin.Type) == JoinOrigin::ACCEPT ? SocialHelper::Wish::OfGame
                                                               : SocialHelper::Wish::OfPlayer;
}

void BeginToWait(SocialHelper& social, std::int64_t teamId, const JoinOrigin& origin)
{
    const std::string leader = origin.Row ? std::to_string(origin.Row->Manager) : "";
    LogManager::Debug(LogTags::BrelmAnalytics, "Event Triggered {0} > TeamId:{1} Manager:{2}", "ClosedTeamRequest",
                      teamId, leader);
    EventSender::SendEventThreaded(AnalyticsTags::CLOSED_TEAM_REQUEST, {}, std::to_string(teamId), leader);
    OnceDataHelper::Instance().CompleteKey(JoinTeamAction::GenerateIsPendingKey(teamId));
    SocialHelper::TutorialEnded(true);
    social.PendingChanged(teamId);
}

void Explain(SocialHelper& social, const SocialError& error, std::int64_t teamId, const JoinOrigin& origin)
{
    constexpr const char* Line = "Can not join to team. Error no: {0} Error Msg: {1}";
    LogManager::Debug(LogTags::JoinTeamAction, Line, error.ErrorNo, error.ErrorMessage);
    switch (error.ErrorNo) {
        case SocialError::TeamFull:
            if (origin.Row && origin.From == JoinOrigin::REF_SUGGESTED)
                EventSender::SendSuggestedTeamFullEvent(teamId, int(Clock::RealTime() - origin.Row->SuggestedTime));
            return SocialHelper::Say("Error_TeamFull");
        case SocialError::TeamClosed:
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

/// The team doesn't take him. Otherwise he may be in it all the same, and the next login tells.
bool IsRefused(const SocialReply& reply)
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

/// Otherwise he is a member already: he has made the team, or was let in.
bool IsByHand(const JoinOrigin& origin)
{
    const std::string_view type = origin.Type;
    return type == JoinOrigin::JOIN || type == JoinOrigin::CHANGE;
}

/// With all that the player and the statistics hear of it.
RoutineFor<SocialReply> Try(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin)
{
    const bool isNew = UserIdHelper::Instance().TeamId() != teamId;
    const SocialReply reply = co_await Join(social, teamId, WishOf(origin));
    if (reply.Error) Explain(*social, *reply.Error, teamId, origin);
    if (reply.Error && !IsRefused(reply) && !IsByHand(origin) && !social->JoinedTeam())
        social->CurrentSession()->TryAgainForAWhile();
    if (reply.Ok() && isNew) EventSender::SendTeamJoinEvent(social->Figures(), origin.Type, origin.From);
    if (reply.Ok()) social->ReportName(teamId, EventSender::JoinedTeam);
    co_return reply;
}

/// Whether he has left his team although nobody said so. The next login tells, if it comes soon.
RoutineFor<bool> HasLeft(Ref<SocialHelper> social)
{
    const Ref<SocialSession> session = social->CurrentSession();
    if (!session) co_return false;
    const double latest = Clock::Time() + 10;
    co_await Until{[=] { return session->IsAuthenticated || Clock::Time() > latest; }};
    co_return session->IsAuthenticated && session->CurrentSocialUser && session->CurrentSocialUser->TeamId == 0;
}

}  // namespace

std::string JoinTeamAction::GenerateIsPendingKey(std::int64_t teamId)
{
    return SocialTeamPendinKey + std::to_string(teamId);
}

RoutineFor<bool> JoinTeamAction::Run(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin)
{
    ForgetChange();
    const SocialReply reply = co_await Try(social, teamId, std::move(origin));
    co_return reply.Ok();
}

RoutineFor<bool> JoinTeamAction::Change(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin)
{
    const std::int64_t player = UserIdHelper::Instance().UserId(), former = UserIdHelper::Instance().TeamId();
    if (former == 0 && changesTo == teamId) co_return co_await GoOn(social, std::move(origin));  // he tries again
    KeepChange(teamId, former);
    const bool isOut =
        former == 0 || co_await LeaveTeamAction::Run(social, SocialHelper::Wish::OfGame) || co_await HasLeft(social);
    if (UserIdHelper::Instance().UserId() != player) co_return false;
    KeepChange(teamId, former);  // a login before he was let go has found him in his team
    if (isOut) co_return co_await GoOn(social, std::move(origin));
    if (const SocialSession* session = social->CurrentSession(); session && session->IsAuthenticated) ForgetChange();
    SocialHelper::Say("Error_TryAgain");
    co_return false;
}

bool JoinTeamAction::IsOnTheWay()
{
    return changesTo != 0;
}

void JoinTeamAction::ForgetChange()
{
    if (IsOnTheWay()) changesTo.Clear();
}

void JoinTeamAction::TurnBack()
{
    if (IsOnTheWay() && changesFrom != 0) KeepChange(changesFrom, 0);
}

RoutineFor<bool> JoinTeamAction::GoOn(Ref<SocialHelper> social, JoinOrigin origin)
{
    const std::int64_t teamId = changesTo, former = changesFrom;
    LogManager::Debug(LogTags::ChangeTeam, "Joining new team: {0}", teamId);
    origin.Type = JoinOrigin::CHANGE;
    const SocialReply reply = co_await Try(social, teamId, std::move(origin));
    const bool isDecided = reply.IsAnswered && reply.ErrorNo() != SocialError::OtherHost;
    if (!isDecided || changesTo != teamId) co_return reply.Ok();
    ForgetChange();
    const bool isNotOpen = reply.ErrorNo() == SocialError::TeamFull || reply.ErrorNo() == SocialError::WrongLevel;
    if (!isNotOpen || former == 0) co_return false;
    LogManager::Debug(LogTags::ChangeTeam, "Joining old team: {0}", former);
    KeepChange(former, 0);
    co_return co_await GoOn(social, {.From = JoinOrigin::REF_JOIN_BACK});
}

Routine JoinTeamAction::Return(Ref<SocialHelper> social, std::int64_t teamId)
{
    ForgetChange();
    const SocialReply reply = co_await Join(social, teamId, SocialHelper::Wish::OfGame);
    // An answer that nobody waits for any more counts, too.
    if (reply.Ok() || social->JoinedTeam() || !social->CurrentSession()->IsAuthenticated) co_return;
    if (reply.Error && !IsRefused(reply) && social->CurrentSession()->TryAgainForAWhile()) co_return;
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
    const bool wasAway = !session.JoinedTeam;
    session.JoinedTeam = data.CurrentTeam;
    Team& team = *session.JoinedTeam;
    team.ForgetHelpBefore(MorvexDateTime::GetServerWeek());
    if (session.CurrentSocialUser) session.CurrentSocialUser->TeamId = team.Id;
    CreateTeamAction::Found(team);
    OnceDataHelper::Instance().RemoveAllStartingWith(SocialTeamPendinKey);
    OnceDataHelper::Instance().CompleteKey(LivesPageController::JoinTeamOnceKey);
    ForgetChange();
    TeamMembership::Join(team.Id, team.Name, int(team.Members.size()));

    session.TeamModule->RequestOnlineUsers();
    session.TeamModule->RequestNextInboxItem();
    auto own = team.Helps.find(user);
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
    social.PendingChanged(0);
    social.TeamChanged();
    social.SwitchState(SocialState::JoinedToTeam);
    SocialHelper::TutorialEnded(true);
}

}  // namespace game
