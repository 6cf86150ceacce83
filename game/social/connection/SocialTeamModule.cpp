/*
 * Sends the player's team requests and turns what the server sends back into changes of the
 * session, the chat and the team. The constructor registers the handlers, partly through
 * HearLeader and HearLives, so they are in place before a request can be made through this module.
 * Requests whose outcome somebody waits for go through session.Ask, which pairs them with the name
 * of their response. The others go through session.Tell, and whatever comes back reaches the
 * registered handlers alone. Payloads are checked on arrival: a user without a proper id or a team
 * list that is no list throws.
 */
#include "game/social/connection/SocialTeamModule.h"

#include <stdexcept>

#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/actions/LeaveTeamAction.h"
#include "game/social/actions/LivesActions.h"
#include "game/social/connection/SocialCommands.h"
#include "game/social/connection/UserModule.h"
#include "game/social/teams/TeamChangeCommand.h"

namespace game {

namespace {

/// A refusal, for developers.
auto Log(const char* event)
{
    // Keeps the pointer and not a copy of the text, so the name must outlive the handler. The
    // literals passed in this file do.
    return [event](const SocialError& error) {
        LogManager::Error(LogTags::SocialTeamModule, "Response to {0} PROBLEM:{1} / {2}", event, error.ErrorNo,
                          error.ErrorMessage);
    };
}

/// Whoever the answer is about; throws when it is about nobody.
SocialUser ReadUser(const SocialJson& user)
{
    SocialUser read(user);
    // An id of 0 or below counts as nobody, so leaving and kicking are never carried out for such
    // a user.
    if (read.Id <= 0) throw std::invalid_argument("there is no user");
    return read;
}

}  // namespace

SocialTeamModule::SocialTeamModule(SocketIo& socket, SocialSession& session) : BaseModule(socket, session)
{
    // ReadTeams stands here as a check: it changes nothing in the session, but throws when the
    // answer is no list.
    OnReply(SocialCommands::ResponseSuggestTeam, ReadTeams);
    OnReply(SocialCommands::ResponseSearchTeam, ReadTeams);
    OnReply(SocialCommands::ResponseJoinTeam,
            [this](const SocialJson& team) { JoinTeamAction::Apply(Owner(), JoinData(team)); });
    OnReply(SocialCommands::ResponseLeaveTeam,
            [this](const SocialJson& user) { LeaveTeamAction::LeaveUser(Owner(), ReadUser(user), false); });
    // Goes through OnceAsked, so an answer that nobody is waiting for creates nothing. The payload
    // is the id of the new team.
    OnReply(SocialCommands::ResponseCreateTeam, OnceAsked(SocialCommands::ResponseCreateTeam, [this](auto& id) {
                CreateTeamAction::Apply(this->session, ComicJson::AsLong(id));
            }));
    // A successful edit changes nothing here, hence the empty handler; only a refusal leaves a
    // trace, in the log.
    OnReply(SocialCommands::ResponseTeamEdit, {}, Log("OnResponseTeamEdit"));
    OnReply(
        SocialCommands::ResponseOnlineUsers,
        [this](const SocialJson& users) {
            // The answer is the whole list and not a change to it, so whoever is no longer in it
            // has to go first. Users with the ids 5, 5 and 8 leave 5 and 8 in the set, and entries
            // that are no objects are skipped.
            this->session.OnlineUsers.clear();
            for (const SocialJson& user : users)
                if (user.is_object()) this->session.OnlineUsers.insert(SocialUser(user).Id);
            // Comes after the loop, so that whoever reacts finds the complete set.
            Owner().OnlineChanged();
        },
        Log("OnOnlineUsers"));
    HearLeader();
    HearLives();
}

// Covers both sides of a leader's decisions: the answers to his own requests use OnReply, while
// what the server sends unasked, to him or to the player concerned, uses On.
void SocialTeamModule::HearLeader()
{
    // Accepted or denied, the join request is settled and leaves the chat, so both answers share
    // this handler. The payload is the id.
    auto removeRequest = [this](const SocialJson& id) { Owner().Chat().RemoveRequest(ComicJson::AsLong(id)); };
    OnReply(SocialCommands::ResponseAcceptJoin, removeRequest);
    OnReply(SocialCommands::ResponseDenyJoin, removeRequest);
    OnReply(
        SocialCommands::ResponseKickUser,
        [this](const SocialJson& kicked) {
            // Read before anything is changed: if the answer names nobody, this throws, and
            // neither the session nor the backend hears of a kick.
            const SocialUser user = ReadUser(kicked);
            this->session.RemoveUserFromTeam(user.Id);
            AskServer(TeamChangeCommand(TeamChangeCommand::KICK, user.Id, UserIdHelper::Instance().TeamId()));
        },
        Log("OnResponseKickUser"));

    On(SocialCommands::DoInformNewRequest,
       [this](const SocialJson& request) { Owner().Chat().AddJoinRequest(JoinRequest(request)); });
    On(SocialCommands::DoListRequests, [this](const SocialJson& requests) {
        // Something other than a list is passed over here, unlike in ReadTeams, which throws.
        if (!requests.is_array()) return;
        for (const SocialJson& request : requests)
            Owner().Chat().AddJoinRequest(JoinRequest(request));
    });
    // What a leader has decided about the player.
    On(SocialCommands::DoInformCanJoin, [this](const SocialJson& id) {
        // The payload is the id of the team that has accepted the player. The event is sent before
        // the join begins, so it doesn't depend on how the join ends.
        const std::int64_t team = ComicJson::AsLong(id);
        EventSender::SendJoinRequestResponseEvent(true, team);
        Owner().JoinToTeam(team, {.Type = JoinOrigin::ACCEPT, .From = JoinOrigin::REF_SEARCH});
    });
    // The same step as after leaving by choice, except that the last argument is true for a player
    // who was kicked.
    On(SocialCommands::DoBeKicked,
       [this](const SocialJson& user) { LeaveTeamAction::LeaveUser(Owner(), ReadUser(user), true); });
}

void SocialTeamModule::HearLives()
{
    // The server's own time goes along with the time of the next request, so the chat is given
    // both from the same answer.
    auto setWait = [this](const SocialJson& request) {
        const LifeRequest own(request);
        Owner().Chat().SetAskLifeTime(own.ServerTime, own.NextTime);
    };
    OnReply(SocialCommands::ResponseAskHelp, setWait, Log("ResponseAskHelp"));
    // A refusal carries the two times as well, so the wait is set either way. A refused
    // ResponseAskHelp is only logged.
    OnReply(SocialCommands::ResponseShowMyHelp, setWait,
            [this](const SocialError& error) { Owner().Chat().SetAskLifeTime(error.ServerTime, error.Time); });
    // Helping pays the player, so a stray answer must not get as far as PayHelp; OnceAsked stops
    // it when no such request is open.
    OnReply(
        SocialCommands::ResponseHelpUser,
        OnceAsked(SocialCommands::ResponseHelpUser, [](auto& helped) { LivesActions::PayHelp(LifeRequest(helped)); }),
        Log("ResponseHelpUser"));
    OnReply(SocialCommands::ResponseReadInbox,
            [this](const SocialJson& item) { LivesActions::TakeInboxItem(Owner(), InboxMessage(item)); });
}

// Wraps a handler so that it runs only while a request for that response is open. The check is
// made when the answer arrives, not when the handler is registered. It therefore needs the request
// to be still listed in session.Requests at that moment: if it were taken off the list earlier,
// nothing would be applied. The name is kept as a pointer and must stay valid as long as the
// handler.
std::function<void(const SocialJson&)> SocialTeamModule::OnceAsked(const char* response,
                                                                   std::function<void(const SocialJson&)> apply)
{
    return [this, response, apply = std::move(apply)](const SocialJson& payload) {
        if (session.Requests.IsAsked(response)) apply(payload);
    };
}

std::vector<SuggestedTeam> SocialTeamModule::ReadTeams(const SocialJson& teams)
{
    // An empty list passes and means that no team was found; anything that is no list is an error.
    if (!teams.is_array()) throw std::invalid_argument("there is no list of teams");
    return {teams.begin(), teams.end()};
}

Question<SocialReply> SocialTeamModule::RequestSuggestedTeams()
{
    return session.Ask(SocialCommands::RequestSuggestTeam, {UserModule::GetUserLevelForSocial()},
                       SocialCommands::ResponseSuggestTeam);
}

Question<SocialReply> SocialTeamModule::RequestSearchTeams(const std::string& text)
{
    // The outer braces are the list of arguments, the inner ones a single object with the field
    // "name".
    return session.Ask(SocialCommands::RequestSearchTeam, {{{"name", text}}}, SocialCommands::ResponseSearchTeam);
}

Question<SocialReply> SocialTeamModule::RequestCreateTeam(const NewTeam& team)
{
    // Whether the team is closed travels as a number: 1 for closed, 0 for open. RequestEditTeam
    // does the same.
    const SocialJson request{{"name", team.Name},
                             {"desc", team.Description},
                             {"level", team.Level},
                             {"badge", team.Badge},
                             {"closed", int(team.IsClosed)}};
    return session.Ask(SocialCommands::RequestCreateTeam, {request}, SocialCommands::ResponseCreateTeam);
}

Question<SocialReply> SocialTeamModule::RequestJoinTeam(std::int64_t teamId)
{
    // Two separate arguments, told apart by their order: first the team, then the player's level.
    return session.Ask(SocialCommands::RequestJoinTeam, {teamId, UserModule::GetUserLevelForSocial()},
                       SocialCommands::ResponseJoinTeam);
}

Question<SocialReply> SocialTeamModule::RequestLeaveTeam()
{
    return session.Ask(SocialCommands::RequestLeaveTeam, {}, SocialCommands::ResponseLeaveTeam);
}

Question<SocialReply> SocialTeamModule::RequestEditTeam(const std::string& description, int level, bool isClosed)
{
    // Name and badge aren't sent, so an edit reaches only these three fields.
    return session.Ask(SocialCommands::RequestTeamEdit,
                       {{{"desc", description}, {"level", level}, {"closed", int(isClosed)}}},
                       SocialCommands::ResponseTeamEdit);
}

Question<SocialReply> SocialTeamModule::RequestKick(std::int64_t userId)
{
    return session.Ask(SocialCommands::RequestKickUser, {userId}, SocialCommands::ResponseKickUser);
}

Question<SocialReply> SocialTeamModule::RequestAcceptJoin(std::int64_t userId)
{
    return session.Ask(SocialCommands::RequestAcceptJoin, {userId}, SocialCommands::ResponseAcceptJoin);
}

Question<SocialReply> SocialTeamModule::RequestDenyJoin(std::int64_t userId)
{
    return session.Ask(SocialCommands::RequestDenyJoin, {userId}, SocialCommands::ResponseDenyJoin);
}

Question<SocialReply> SocialTeamModule::RequestLifeHelp()
{
    return session.Ask(SocialCommands::RequestAskHelp, {}, SocialCommands::ResponseAskHelp);
}

Question<SocialReply> SocialTeamModule::RequestHelpUser(std::int64_t userId)
{
    return session.Ask(SocialCommands::RequestHelpUser, {userId, Constants::Version}, SocialCommands::ResponseHelpUser);
}

void SocialTeamModule::RequestOnlineUsers()
{
    // Nobody waits for this one: the answer refills session.OnlineUsers in the handler from the
    // constructor.
    session.Tell(SocialCommands::RequestOnlineUsers, {});
}

void SocialTeamModule::RequestMyLifeRequests()
{
    session.Tell(SocialCommands::RequestShowMyHelp, {});
}

void SocialTeamModule::RequestNextInboxItem()
{
    // The item comes back as ResponseReadInbox and is taken by the handler in HearLives.
    session.Tell(SocialCommands::RequestReadInbox, {});
}

void SocialTeamModule::RequestConsumeInboxItem(const std::string& messageId, std::int64_t fromId)
{
    // The sender's id goes out as text here, while the other requests of this module send ids as
    // numbers.
    session.Tell(SocialCommands::RequestConsumeInbox, {{{"messageId", messageId}, {"fromId", std::to_string(fromId)}}});
}

void SocialTeamModule::RequestSendMessage(const std::string& text)
{
    session.Tell(SocialCommands::RequestMsg, {text});
}

}  // namespace game
