/*
 * Keeps the connection to the team's server and what is known of the team while it lasts.
 * ConnectSmart picks an address, and Connect builds a new socket with new modules and starts a
 * monitor that gives up if no connection comes. A loss clears the open requests and the login,
 * while TryAgain and ChangeHost come back after growing waits. The modules change the team's data
 * through the methods near the end, which tell SocialHelper, and Update drops overdue requests and
 * fetches league scores in batches.
 */
#include "game/social/connection/SocialSession.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/network/Http.h"
#include "engine/scene/Object.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/backend/status/ServerFeatures.h"
#include "game/core/Numbers.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/connection/SocialChatModule.h"
#include "game/social/connection/SocialCommands.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/connection/UserModule.h"
#include "game/social/teams/TeamInfoCommands.h"

namespace game {

namespace {

constexpr double LongestWait = 30;
constexpr double ScoresInterval = 2;
/// Seconds after which a login has been worth it: what follows from it by itself may fail again.
constexpr double ShortestStay = 5;
// Searched for letter by letter in the reply, so a blank after the colon would already hide it.
constexpr const char* MaintenanceMark = "\"error\":99";

int AnyOf(int count)
{
    return int(Random::Aside() * count);
}

}  // namespace

SocialSession::SocialSession() = default;
SocialSession::~SocialSession() = default;

void SocialSession::ConnectSmart()
{
    UserIdHelper& user = UserIdHelper::Instance();
    if (ServerFeatures::Instance().SingleConnectionEndpoint) {
        // The team's number comes before the player's, so that members of a team ask for the same
        // address. With neither, a random number stands in.
        std::int64_t number = user.TeamId() != 0 ? user.TeamId() : user.UserId();
        return Connect(Constants::SocketAddress() + std::to_string(number != 0 ? number : 1 + AnyOf(99)));
    }
    const std::vector<std::string> shards = Constants::SocketAdresses();
    // A team meets on one of them.
    if (user.TeamId() != 0 && reconnects < 2) return Connect(shards[std::uint64_t(user.TeamId()) % shards.size()]);
    reconnects = 0;
    Connect(shards[AnyOf(int(shards.size()))]);
}

void SocialSession::Connect(const std::string& target)
{
    LogManager::Debug(LogTags::SocialSession, "Connecting to {0}", target);
    address = target;
    const WebSocket::Opener& open = transport;
    socket = std::make_unique<SocketIo>(target, open);
    // The modules keep references to this socket, so they are made anew whenever it is.
    User = std::make_unique<UserModule>(*socket, *this);
    TeamModule = std::make_unique<SocialTeamModule>(*socket, *this);
    ChatModule = std::make_unique<SocialChatModule>(*socket, *this);
    Forget();
    errors = 0;
    auto self = Ref(this);
    // All handlers are in place before Open, so that no early event is missed.
    socket->On(SocialCommands::Connect, [self](auto&) { self->OnConnect(); });
    socket->On(SocialCommands::Disconnect, [self](auto&) { self->OnDisconnect(); });
    socket->OnError([self](const SocketIoError& error) { self->OnError(error); });
    socket->Open();
    // Ends a return that is still waiting, which would otherwise replace this connection later.
    wayBack.Stop();
    Watch();
}

void SocialSession::Forget()
{
    IsAuthenticated = false;
    CurrentSocialUser.reset();
    JoinedTeam.reset();
    OnlineUsers.clear();
    unscored.clear();
    // The waits start over only after a stay of more than 5 seconds. A login that is lost sooner
    // keeps the count, so the next wait grows.
    if (arrived && Clock::Time() - *arrived > ShortestStay) waysBack = 0;
    arrived.reset();
}

void SocialSession::Disconnect()
{
    if (socket) socket->Close();
    IsConnected = false;
}

void SocialSession::Reconnect()
{
    LogManager::Debug(LogTags::SocialSession, "Reconnectting...");
    Disconnect();
    ++reconnects;
    Owner().SwitchState(SocialState::Loading);
    ConnectSmart();
}

void SocialSession::TryAgain()
{
    if (!IsConnected) return;  // somebody else does
    Disconnect();
    const double wait = NextWait();
    if (wait == 0) return Reconnect();
    // The empty string makes ComeBack go through Reconnect, which picks an address anew.
    wayBack = StartRoutine(ComeBack(wait, ""));
}

bool SocialSession::TryAgainForAWhile()
{
    constexpr int MostWays = 5;  // a quarter of a minute
    // Five ways back wait 0, 1, 2, 4 and 8 seconds, 15 in all.
    if (waysBack >= MostWays) return false;
    TryAgain();
    return true;
}

double SocialSession::NextWait()
{
    const int before = waysBack++;
    // The first way back is immediate, then 1, 2, 4, 8 and 16 seconds, and 30 from the seventh on,
    // where 32 is cut. The inner limit of 10 keeps the shift in range however often it is tried.
    return before == 0 ? 0 : std::min(double(1 << std::min(before - 1, 10)), LongestWait);
}

Routine SocialSession::ComeBack(double seconds, std::string next)
{
    co_await Seconds{seconds};
    if (next.empty())
        Reconnect();
    else
        Connect(next);
}

void SocialSession::HasArrived()
{
    // Later calls don't move the time, so the stay is measured from the first.
    if (!arrived) arrived = Clock::Time();
}

bool SocialSession::ChangeHost(const std::string& host)
{
    LogManager::Debug(LogTags::SocialSession, "Changing host to {0}", host);
    // Keeps the scheme of the present address up to "://", so Connect must have set one before.
    const std::string next = address.substr(0, address.find("://") + 3) + host + "/socket.io/";
    // These characters would end the host or turn part of it into a user name, path or query. A
    // refused host leaves the connection as it is.
    if (host.empty() || host.find_first_of("/?#@ ") != host.npos || !NetworkHelper::IsSafe(next)) return false;
    LatestHost = host;
    // Set before Disconnect, so that OnDisconnect neither counts a loss nor reports NoConnection.
    changingHost = true;
    Disconnect();
    const double wait = NextWait();
    if (wait == 0)
        Connect(next);
    else
        wayBack = StartRoutine(ComeBack(wait, next));
    return true;
}

void SocialSession::Close()
{
    changingHost = false;
    Disconnect();
    socket.reset();
    // Stopped after Disconnect, because OnDisconnect starts the monitor again.
    monitor.Stop();
    wayBack.Stop();
    GiveUp();
}

void SocialSession::GiveUp()
{
    changingHost = false;
    Owner().SwitchState(SocialState::NoConnection);
    SocialHelper::TutorialEnded(false);
}

std::string SocialSession::Host() const
{
    return NetworkHelper::HostOf(address);
}

void SocialSession::Watch()
{
    // Stops the one before, so that an older monitor can't give up on a newer connection.
    monitor.Stop();
    monitor = StartRoutine(ConnectionMonitor());
}

Routine SocialSession::ConnectionMonitor()
{
    // After 5 seconds without a connection it asks about maintenance, and after 10 it gives up.
    co_await Seconds{5};
    if (IsConnected) co_return;
    CheckForMaintenance();
    co_await Seconds{5};
    if (IsConnected) co_return;
    GiveUp();
}

void SocialSession::CheckForMaintenance()
{
    // Asked once until the next successful connection, where OnConnect sets this back to Unknown.
    if (maintenance != Maintenance::Unknown) return;
    maintenance = Maintenance::Asked;
    Http::Send({.url = Constants::SocketHealthCheck()}, [self = Ref(this)](const HttpReply& reply) {
        // The reply may come after the session is gone or connected after all, and must change
        // nothing then.
        if (!self || self->IsConnected || !reply.Ok() || reply.body.find(MaintenanceMark) == reply.body.npos) return;
        self->maintenance = Maintenance::Found;
        self->Disconnect();  // and stays closed until the player comes back to the game
        self->wayBack.Stop();
        // Switched last, so that it replaces the NoConnection that a disconnect reports.
        self->Owner().SwitchState(SocialState::Maintenance);
    });
}

void SocialSession::OnConnect()
{
    changingHost = false;
    IsConnected = true;
    maintenance = Maintenance::Unknown;
}

void SocialSession::OnDisconnect()
{
    if (!changingHost) ++losses;
    // Answers to these can't come over a new connection, so those who wait are let go now.
    Requests.Clear();
    IsConnected = false;
    Forget();
    Owner().SwitchState(changingHost ? SocialState::ChangingHost : SocialState::NoConnection);
    Watch();
}

void SocialSession::OnError(const SocketIoError& error)
{
    if (FocusListener::IsJustBack())
        LogManager::Debug(LogTags::SocketHelper, "Socket Error After Focus Out/In: {0}", int(error.code));
    else
        LogManager::Warning(LogTags::SocketHelper, "Socket Error: {0}/{1}", int(error.code), error.message);
    // The first error of a connection is just logged; the second gives up and starts a trace.
    // Connect sets the count back to 0.
    if (++errors < 2) return;
    GiveUp();
    trace.Start(Host());
}

Question<SocialReply> SocialSession::Ask(const char* request, std::vector<SocialJson> arguments, const char* response)
{
    // Added before the event is sent, so that even a quick answer finds its entry. Without a
    // connection the list is cleared, this entry included, and the question ends unanswered at
    // once instead of after 15 seconds.
    auto answer = Requests.Add(response);
    if (IsConnected)
        socket->Emit(request, arguments);
    else
        Requests.Clear();  // nobody will answer
    return answer;
}

void SocialSession::Tell(const char* event, std::vector<SocialJson> arguments)
{
    // Dropped without a word when there is no connection; whoever needs to know must use Ask.
    if (IsConnected) socket->Emit(event, arguments);
}

void SocialSession::Update()
{
    // It may have been done all the same. The next login tells.
    if (Requests.DropOverdue()) TryAgain();
    FetchLeagueScores();
}

void SocialSession::Destroyed()
{
    socket.reset();
}

SocialHelper& SocialSession::Owner() const
{
    return *GetObject().Get<SocialHelper>();
}

void SocialSession::AddOnlineUser(const SocialUser& user)
{
    // Somebody already in the set causes no second notice.
    if (OnlineUsers.insert(user.Id).second) Owner().OnlineChanged();
}

void SocialSession::RemoveOnlineUser(std::int64_t user)
{
    if (OnlineUsers.erase(user) > 0) Owner().OnlineChanged();
}

void SocialSession::AddUserToTeam(const SocialUser& user)
{
    if (!JoinedTeam) return;
    auto [member, isNew] = JoinedTeam->Members.try_emplace(user.Id);
    // Count follows the list: a repeated message about the same member replaces the record but
    // isn't counted again.
    if (isNew) ++JoinedTeam->Count;
    const int score = member->second.CLScore;
    member->second = user;
    member->second.CLScore = score;  // until it is known better
    Owner().MembersChanged();
    AskLeagueScores({user.Id});
}

void SocialSession::RemoveUserFromTeam(std::int64_t user)
{
    // Count goes down only if somebody was really removed, so a second message about the same
    // player does no harm.
    if (!JoinedTeam || JoinedTeam->Members.erase(user) == 0) return;
    --JoinedTeam->Count;
    Owner().MembersChanged();
}

void SocialSession::CountHelp(std::int64_t helper, const LifeRequest& request)
{
    if (!JoinedTeam) return;
    auto member = JoinedTeam->Members.find(helper);
    // A helper who isn't in the list gets no credit, but the team's total below still grows.
    if (member != JoinedTeam->Members.end()) ++member->second.HelpCount;
    JoinedTeam->Helps[request.FromId] = request;
    ++JoinedTeam->HelpsCount;
    Owner().MembersChanged();
}

void SocialSession::SetManager(std::int64_t user)
{
    if (!JoinedTeam) return;
    JoinedTeam->Manager = user;
    Owner().MembersChanged();
}

void SocialSession::FetchLeagueScores()
{
    // New ids gather here for up to 2 seconds, so several joins in a row lead to one request.
    if (unscored.empty() || Clock::Time() < nextScores) return;
    nextScores = Clock::Time() + ScoresInterval;
    // Emptied before sending, so ids that come in during the request go into the next batch.
    const auto users = std::exchange(unscored, {});
    auto take = [self = Ref(this)](const std::optional<wire::ClUserScoresResponseMessage>& answer) {
        // The team may have been left while the request was under way. A failed answer leaves the
        // scores as they were.
        if (!answer || !self || !self->JoinedTeam) return;
        for (const wire::ClMember& each : answer->member()) {
            auto member = self->JoinedTeam->Members.find(ParseLong(each.id()));
            // Looked up with find, so that an answer can't bring back a member who has left.
            if (member == self->JoinedTeam->Members.end()) continue;
            member->second.CLScore = each.score();
            // The player's own record is a separate copy and needs the score too. An empty
            // optional compares unequal, so the dereference needs no further test.
            if (self->CurrentSocialUser == member->second) self->CurrentSocialUser->CLScore = each.score();
        }
        self->Owner().MembersChanged();
    };
    BackendCaller::Instance().Send(Batch(CLUserScoresCommand({users.begin(), users.end()}), take));
}

}  // namespace game
