/*
 * Holds the event names that the modules listen to and send by. They are a contract with the
 * server: a changed string makes an event go unheard, without any error in the build. The names of
 * responses also serve as keys in SocialRequests, which pairs an answer with its request by that
 * name. The strings last as long as the program, which BaseModule::OnReply relies on when it keeps
 * the pointer.
 */
#pragma once

namespace game {

/// The events between the game and the team's server. Each request has a response: an error or null, then what was
/// asked for.
struct SocialCommands {
    // This and disconnect come from the socket itself and not from the team's server;
    // SocialSession hears them to keep its state.
    static constexpr const char* Connect = "connect";
    static constexpr const char* Disconnect = "disconnect";

    // Who the player is.
    static constexpr const char* DoAuthenticate = "do-Authenticate";
    // The three Authenticate events have a capital letter in them, unlike the other names. Event
    // names are compared exactly, so it has to stay.
    static constexpr const char* ReplyAuthenticate = "reply-Authenticate";
    static constexpr const char* DoAuthenticateResult = "do-Authenticate-Result";
    static constexpr const char* RequestCreateUser = "request-create-user";
    static constexpr const char* ResponseCreateUser = "response-create-user";
    // The constant speaks of a maximum level, the event of a user level; the string is what counts
    // on the wire.
    static constexpr const char* RequestUpdateMaxLevel = "request-update-user-level";
    static constexpr const char* ResponseUpdateMaxLevel = "response-update-user-level";
    static constexpr const char* Throttled = "throttled";

    // Chat.
    static constexpr const char* DoShowMessage = "do-show-message";
    // No response name stands beside it, so there is none to give to SocialSession::Ask.
    // SocialSession::Tell sends without one.
    static constexpr const char* RequestMsg = "request-msg";

    // Finding, joining and leaving teams.
    static constexpr const char* RequestSuggestTeam = "request-suggest-team";
    // Two searches or suggestions under way share one response name, and their answers are then
    // handed out in the order of asking.
    static constexpr const char* ResponseSuggestTeam = "response-suggest-team";
    static constexpr const char* RequestSearchTeam = "request-search-team";
    static constexpr const char* ResponseSearchTeam = "response-search-team";
    static constexpr const char* RequestCreateTeam = "request-create-team";
    static constexpr const char* ResponseCreateTeam = "response-create-team";
    static constexpr const char* RequestJoinTeam = "request-join-team";
    static constexpr const char* ResponseJoinTeam = "response-join-team";
    static constexpr const char* RequestLeaveTeam = "request-leave-team";
    static constexpr const char* ResponseLeaveTeam = "response-leave-team";
    static constexpr const char* DoInformCanJoin = "do-inform-can-join";
    static constexpr const char* DoBeKicked = "do-be-kicked";

    // The team and its members.
    static constexpr const char* RequestOnlineUsers = "request-list-online";
    static constexpr const char* ResponseOnlineUsers = "response-list-online";
    static constexpr const char* RequestTeamMember = "request-team-members";
    static constexpr const char* ResponseTeamMember = "response-team-members";

    // For the leader.
    static constexpr const char* DoListRequests = "do-list-requests";
    static constexpr const char* DoInformNewRequest = "do-inform-new-request";
    // Accepting and denying have a response name each, so the answer to one can't end the wait for
    // the other. Two accepts under way are told apart by their order alone.
    static constexpr const char* RequestAcceptJoin = "request-accept-req";
    static constexpr const char* ResponseAcceptJoin = "response-accept-req";
    static constexpr const char* RequestDenyJoin = "request-deny-req";
    static constexpr const char* ResponseDenyJoin = "response-deny-req";
    static constexpr const char* RequestKickUser = "request-kick-user";
    static constexpr const char* ResponseKickUser = "response-kick-user";
    static constexpr const char* RequestTeamEdit = "request-edit-team-info";
    static constexpr const char* ResponseTeamEdit = "response-edit-team-info";

    // Lives.
    static constexpr const char* RequestAskHelp = "request-ask-help";
    static constexpr const char* ResponseAskHelp = "response-ask-help";
    static constexpr const char* RequestHelpUser = "request-help-user";
    static constexpr const char* ResponseHelpUser = "response-help-user";
    static constexpr const char* RequestShowMyHelp = "request-show-my-help";
    static constexpr const char* ResponseShowMyHelp = "response-show-my-help";
    static constexpr const char* RequestReadInbox = "request-read-inbox";
    static constexpr const char* ResponseReadInbox = "response-read-inbox";
    // Here the verb comes last, unlike in request-read-inbox, and again no response name goes with
    // it.
    static constexpr const char* RequestConsumeInbox = "request-inbox-consumed";
};

}  // namespace game
