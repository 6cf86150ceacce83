/*
 * Keeps the player connected to the social server while he is on the map, and turns what screens
 * want into questions that are answered later. `StartSocialHelper` adds the session once the
 * player is far enough and has an account; `WatchInternet` then opens, closes and retries it, and
 * `SwitchState` decides what screens get to see. Requests start in `Begin`, which runs one action
 * per name. `Do` and `Find` pass theirs to `Ask`, which sees to the login, a nickname where one is
 * needed, and a change of host. `session` is null until the start has succeeded.
 */
#include "game/social/SocialHelper.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/files/Texts.h"
#include "engine/scene/Object.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/map/MapManager.h"
#include "game/publisher/analytics/AnalyticsTags.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/social/actions/ChangeTeamAction.h"
#include "game/social/actions/LeaveTeamAction.h"
#include "game/social/actions/LivesActions.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/connection/UserModule.h"
#include "game/social/names/BadWordFilter.h"

namespace game {

namespace {

constexpr double CheckInterval = 0.33;
// The socket is closed at the 11th offline check in a row, about 3.3 seconds after the first, so a
// short gap costs nothing.
constexpr int MostOfflineChecks = 10;
constexpr double LoginSeconds = 20;
/// After which somebody whom the server hasn't let in tries again.
constexpr double ShutOutSeconds = 30;
/// The server can't send the player from one place to the next for ever.
constexpr int MostTries = 3;

bool IsFarEnough()
{
    return LevelHelper::Instance().GetHighestLevelUserWon() >= SocialHelper::FirstLevel;
}

}  // namespace

const char* NameOf(SocialState state)
{
    static constexpr const char* Names[] = {"NotJoinedToAnyTeam", "JoinedToTeam", "TooEarly", "NoConnection", "Loading",
                                            "ChangingHost",       "Maintenance"};
    // The state's value is the index, so the names must keep the order of the enum, and a new
    // state needs its name at the same place.
    return Names[int(state)];
}

void SocialHelper::Created()
{
    chat = GetObject().Add<TeamChat>();
    if (!IsFarEnough()) state = SocialState::TooEarly;
}

void SocialHelper::StartSocialHelper()
{
    // Remembered even when the start fails below, so that `RefreshUser` tries again when the
    // player changes.
    isWanted = true;
    if (session || !IsFarEnough()) return;
    // Who has no account yet gets one as soon as the backend answers.
    if (UserIdHelper::Instance().UserId() <= 0) {
        // A repeated call doesn't begin the wait anew, which would put off the message each time.
        if (!noConnection.IsRunning()) noConnection = StartRoutine(ShowNoConnectionLater());
        return;
    }
    session = GetObject().Add<SocialSession>();
    // Also stops the wait for `NoConnection` that may have begun while there was no account.
    SwitchState(SocialState::Loading);
    StartRoutine(WatchInternet());
}

Routine SocialHelper::WatchInternet()
{
    double letIn = Clock::Time();
    for (int offline = 0;; co_await Seconds{CheckInterval}) {
        const bool isIn = state == SocialState::JoinedToTeam || state == SocialState::NotJoinedToAnyTeam;
        // Moves on while there is no connection and while the player is in. What it measures is
        // therefore only the time spent connected without being let in.
        if (!session->IsConnected || isIn) letIn = Clock::Time();
        if (Clock::Time() - letIn > ShutOutSeconds) {
            // Gives the new try its own 30 seconds; otherwise the next check would already try
            // again.
            letIn = Clock::Time();
            session->TryAgain();
        }
        if (NetworkHelper::IsThereConnection()) {
            offline = 0;
            if (!session->HasSocket()) session->ConnectSmart();
        } else if (++offline > MostOfflineChecks && session->HasSocket()) {
            session->Close();
        }
    }
}

void SocialHelper::RefreshUser()
{
    SocialHelper* social = InstanceOrNull();
    if (!social || !social->isWanted) return;
    // Without a session an earlier start was refused, for want of an account or of levels, so all
    // of it is gone through again.
    if (!social->session) return social->StartSocialHelper();
    social->session->Reconnect();
}

void SocialHelper::Paused(bool paused)
{
    if (paused || !session) return;
    // Read before it is forgotten. Coming back to the game is the occasion to try a server that
    // was under maintenance; otherwise a team member only has the requests for lives fetched
    // again.
    const bool isOver = session->IsMaintenance();
    session->ForgetMaintenance();
    if (isOver)
        session->Reconnect();
    else if (JoinedTeam())
        session->TeamModule->RequestMyLifeRequests();
}

void SocialHelper::SwitchState(SocialState next)
{
    // Each switch cancels a postponed `NoConnection`, so a connection that returns within the five
    // seconds keeps it from being shown.
    std::exchange(noConnection, {}).Stop();
    LogManager::Debug(LogTags::SocialHelper, "Switching to state: {0}", NameOf(next));
    // Never stored in `state`: screens keep what they show while the host changes.
    if (next == SocialState::ChangingHost) return;
    if (next == SocialState::JoinedToTeam || next == SocialState::NotJoinedToAnyTeam) session->HasArrived();
    // A lost connection during maintenance counts as maintenance. This must precede the next test,
    // which would otherwise postpone it.
    if (next == SocialState::NoConnection && session && session->IsMaintenance()) next = SocialState::Maintenance;
    // Just after the player's return a loss isn't believed at once. The old state stays until
    // `ShowNoConnectionLater` calls this again.
    if (next == SocialState::NoConnection && state != next && FocusListener::IsJustBack()) {
        noConnection = StartRoutine(ShowNoConnectionLater());
        return;
    }
    if (std::exchange(state, next) != next) StateChanged(next);
}

/// It may be there again in a moment.
Routine SocialHelper::ShowNoConnectionLater()
{
    Hold shown = waiting.Take();
    co_await Seconds{5};
    SwitchState(SocialState::NoConnection);
}

bool SocialHelper::IsLeader() const
{
    return JoinedTeam() && JoinedTeam()->Manager == UserIdHelper::Instance().UserId();
}

void SocialHelper::Say(const char* term)
{
    if (auto* map = MapManager::InstanceOrNull()) map->ShowErrorMessage(Texts::Get(term));
}

TeamFigures SocialHelper::Figures() const
{
    TeamFigures figures;
    const Team* team = JoinedTeam();
    if (!team) return figures;
    figures.Id = team->Id;
    figures.Leader = team->Manager;
    figures.Members = int(team->Members.size());
    // The score is the sum of the members' highest levels: 120, 80 and 40 give 240. The addition
    // stops at the limit instead of overflowing.
    for (auto& [id, member] : team->Members)
        figures.Score = SaturatedAdd(figures.Score, member.MaxLevelReached);
    auto self = team->Members.find(UserIdHelper::Instance().UserId());
    // The player may be missing from the list of members; his help figures then keep their
    // defaults.
    if (self != team->Members.end()) {
        figures.HelpsCount = int(self->second.HelpCount);
        figures.HelpWeek = int(self->second.HelpWeek);
    }
    return figures;
}

void SocialHelper::ReportName(std::int64_t teamId, EventSender::CreateType reason)
{
    // The mark is cleared whatever follows, so a newly chosen name is reported once at most, with
    // the first action that asks for it.
    if (!std::exchange(justNamed, false) || !session->CurrentSocialUser) return;
    EventSender::SendTeamNickEvent(session->CurrentSocialUser->Nick, teamId, session->CurrentSocialUser->Country,
                                   reason, SalesData::Instance().TeamPrize.CostInCoins);
}

// Asking the server.

template <class T>
Routine SocialHelper::Answer(RoutineFor<T> action, std::function<void(T)> answer)
{
    answer(co_await std::move(action));
}

// While an action runs, another of the same name is ignored. The name thus decides what excludes
// what: joining and changing teams share "JoinTeamAction", while "Kick 7" and "Kick 8" run side by
// side.
template <class T>
Question<T> SocialHelper::Begin(std::string name, RoutineFor<T> action)
{
    Question<T> question;
    auto answer = question.Answerer();
    Run& run = running[name];
    if (run.IsRunning())
        LogManager::Debug(LogTags::OneAction, "Already running, ignoring: {0}", name);
    else
        run = StartRoutine(Answer<T>(std::move(action), std::move(answer)));
    return question;
}

RoutineFor<SocialReply> SocialHelper::Ask(std::optional<EventSender::CreateType> nameFor, Request request, Wish wish)
{
    SocialReply reply;
    // Goes round again only when the server names another host and the session accepts it; every
    // other outcome leaves the loop.
    for (int tries = 0; tries < MostTries; ++tries) {
        Hold shown = waiting.Take();
        if (!co_await LoggedIn()) break;
        if (nameFor && !session->CurrentSocialUser) {
            // The sign of waiting is given up while the player chooses his name. The login is
            // checked again afterwards, because the connection may have been lost meanwhile.
            shown.Release();
            // Without a name it ends here, past the error message below: nothing was sent.
            if (!co_await Named(*nameFor)) co_return reply;
            shown = waiting.Take();
            if (!co_await LoggedIn()) break;
        }
        reply = co_await request(*session->TeamModule);
        if (reply.ErrorNo() != SocialError::OtherHost || !session->ChangeHost(reply.Error->Host)) break;
    }
    if (!reply.IsAnswered && wish == Wish::OfPlayer) Say("Error_TryAgain");
    // An answer that makes no sense: the next login tells whether it was done.
    if (reply.Error && reply.ErrorNo() == 0 && session) session->TryAgain();
    co_return reply;
}

RoutineFor<bool> SocialHelper::LoggedIn()
{
    if (!session) co_return false;
    // Settled means logged in or hopeless: another loss, no connection, maintenance, or 20 seconds
    // gone. Losses are compared with their number at the start, so earlier ones don't count.
    // `self` is tested before anything is read through it.
    auto isSettled = [self = Ref(this), losses = session->Losses(), patience = Clock::Time() + LoginSeconds] {
        return !self || self->session->IsAuthenticated || self->session->Losses() != losses ||
               self->state == SocialState::NoConnection || self->state == SocialState::Maintenance ||
               Clock::Time() > patience;
    };
    co_await Until{isSettled};
    // The wait also ends by failure, so success has to be read from the session.
    co_return session->IsConnected && session->IsAuthenticated;
}

RoutineFor<bool> SocialHelper::Named(EventSender::CreateType reason)
{
    Question<bool> named;
    auto send = [self = Ref(this)](const std::string& name) {
        Question<NicknameDialog::Verdict> verdict;
        self->StartRoutine(self->CreateUser(name, verdict.Answerer()));
        return verdict;
    };
    askForName(reason, send, [answer = named.Answerer()] { answer(true); });
    if (!co_await named) co_return false;
    justNamed = true;
    // A finished dialog isn't enough: the caller goes on only if the session now has the user.
    co_return session->CurrentSocialUser.has_value();
}

Routine SocialHelper::CreateUser(std::string name, std::function<void(NicknameDialog::Verdict)> answer)
{
    using enum NicknameDialog::Verdict;
    if (!session->User) co_return;
    const SocialReply reply = co_await session->User->RequestCreateUser(name);
    // A server that says no is told apart from one that doesn't answer.
    answer(reply.Ok() ? Accepted : reply.IsAnswered ? Refused : NoAnswer);
}

RoutineFor<bool> SocialHelper::Do(Request request)
{
    const SocialReply reply = co_await Ask({}, std::move(request));
    // `Ask` speaks of a request that nobody answered, this of an answer that brings an error.
    if (reply.Error) Say("Error_TryAgain");
    co_return reply.Ok();
}

RoutineFor<std::optional<SocialHelper::Teams>> SocialHelper::Find(Request request, Wish wish)
{
    const SocialReply reply = co_await Ask({}, std::move(request), wish);
    if (reply.Error && wish == Wish::OfPlayer) Say("Error_TryAgain");
    // Nothing at all means that the search failed; an empty list would mean that no team was
    // found.
    if (!reply.Ok()) co_return std::nullopt;
    co_return SocialTeamModule::ReadTeams(reply.Payload);
}

// What the player asks for.

Question<std::optional<SocialHelper::Teams>> SocialHelper::FetchSuggestedTeams()
{
    // The game asks by itself here, so a failure shows no message, unlike in a search by the
    // player.
    return Begin("FetchTeamAction",
                 Find([](SocialTeamModule& team) { return team.RequestSuggestedTeams(); }, Wish::OfGame));
}

Question<std::optional<SocialHelper::Teams>> SocialHelper::RequestSearchTeams(const std::string& text)
{
    LogManager::Debug(LogTags::BrelmAnalytics, "Event Triggered Search >Text:{0}", text);
    EventSender::SendEventThreaded(AnalyticsTags::SOCIAL_SEARCH, {}, text);
    return Begin("SearchTeamAction",
                 Find([=](SocialTeamModule& team) { return team.RequestSearchTeams(text); }, Wish::OfPlayer));
}

Question<bool> SocialHelper::RequestCreateTeam(NewTeam team)
{
    return Begin("CreateTeamAction", CreateTeamAction::Run(this, std::move(team)));
}

Question<bool> SocialHelper::JoinToTeam(std::int64_t teamId, JoinOrigin origin)
{
    return Begin("JoinTeamAction", JoinTeamAction::Run(this, teamId, std::move(origin)));
}

Question<bool> SocialHelper::ChangeTeam(std::int64_t teamId, JoinOrigin origin)
{
    return Begin("JoinTeamAction", ChangeTeamAction::Run(this, teamId, std::move(origin)));
}

void SocialHelper::GoOnChangingTeams()
{
    // Nobody waits for this answer, so the question is dropped.
    if (ChangeTeamAction::IsOnTheWay()) Begin("JoinTeamAction", ChangeTeamAction::GoOn(this, {}));
}

Question<bool> SocialHelper::RequestLeaveTeam()
{
    return Begin("LeaveTeamAction", LeaveTeamAction::Run(this, Wish::OfPlayer));
}

Question<bool> SocialHelper::EditTeamRequest(const std::string& description, int level, bool isClosed)
{
    return Begin("EditTeamAction", Edit(description, level, isClosed));
}

// The description is taken by value, since the routine outlives the call that started it.
RoutineFor<bool> SocialHelper::Edit(std::string description, int level, bool isClosed)
{
    if (!co_await Do([=](SocialTeamModule& team) { return team.RequestEditTeam(description, level, isClosed); }))
        co_return false;
    // The team may have been lost while the server was asked. The local copy changes only after
    // the server has agreed, and `TeamChanged` comes last, when all three values are in place.
    if (!session->JoinedTeam) co_return false;
    session->JoinedTeam->Desc = description;
    session->JoinedTeam->Level = level;
    session->JoinedTeam->Closed = isClosed;
    TeamChanged();
    co_return true;
}

Question<bool> SocialHelper::KickUser(std::int64_t userId)
{
    return Begin("Kick " + std::to_string(userId),
                 Do([=](SocialTeamModule& team) { return team.RequestKick(userId); }));
}

Question<bool> SocialHelper::AnswerJoinRequest(std::int64_t userId, bool isWelcome)
{
    LogManager::Debug(LogTags::RequestToJoinEntry,
                      isWelcome ? "Request accepted for: {0}" : "Request rejected for: {0}", userId);
    return Begin("Answer " + std::to_string(userId), Do([=](SocialTeamModule& team) {
                     return isWelcome ? team.RequestAcceptJoin(userId) : team.RequestDenyJoin(userId);
                 }));
}

Question<bool> SocialHelper::AskForLives()
{
    return Begin("AskForLives", LivesActions::Ask(this));
}

Question<bool> SocialHelper::HelpUser(std::int64_t userId)
{
    return Begin("Help " + std::to_string(userId), LivesActions::Help(this, userId));
}

void SocialHelper::SendChatMessage(const std::string& text)
{
    const std::string plain = RegexLib::RemoveMarkup(text);
    // Tested without its markup, so that a message of tags alone isn't sent. Being in a team also
    // implies a session, which is used below without a check.
    if (Trim(plain).empty() || state != SocialState::JoinedToTeam) return;
    // The chat gets the message before the server does, and both get the same plain text.
    chat->Said(plain);
    session->TeamModule->RequestSendMessage(plain);
}

}  // namespace game
