#pragma once
#include "game/social/connection/BaseModule.h"

namespace game {

struct NewTeam;

/// The requests about teams, and what follows from their answers. Screens ask through `SocialHelper`.
class SocialTeamModule : public BaseModule {
public:
    SocialTeamModule(SocketIo& socket, SocialSession& session);

    Question<SocialReply> RequestSuggestedTeams();
    Question<SocialReply> RequestSearchTeams(const std::string& text);
    Question<SocialReply> RequestCreateTeam(const NewTeam& team);
    Question<SocialReply> RequestJoinTeam(std::int64_t teamId);
    Question<SocialReply> RequestLeaveTeam();
    Question<SocialReply> RequestEditTeam(const std::string& description, int level, bool isClosed);
    Question<SocialReply> RequestKick(std::int64_t userId);
    Question<SocialReply> RequestAcceptJoin(std::int64_t userId);
    Question<SocialReply> RequestDenyJoin(std::int64_t userId);
    Question<SocialReply> RequestLifeHelp();
    Question<SocialReply> RequestHelpUser(std::int64_t userId);
    void RequestOnlineUsers();
    void RequestMyLifeRequests();
    void RequestNextInboxItem();
    void RequestConsumeInboxItem(const std::string& messageId, std::int64_t fromId);
    void RequestSendMessage(const std::string& text);

    /// The suggested or found teams of an answer.
    static std::vector<SuggestedTeam> ReadTeams(const SocialJson& teams);

private:
    /// For what costs or gives coins: only the answer to a request counts, once.
    std::function<void(const SocialJson&)> OnceAsked(const char* response,
                                                     std::function<void(const SocialJson&)> apply);
    void HearLeader();
    void HearLives();
};

}  // namespace game
