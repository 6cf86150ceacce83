#pragma once
#include "game/social/connection/BaseModule.h"

namespace game {

/// Tells the server who the player is, what he is called and how far he has come.
class UserModule : public BaseModule {
public:
    UserModule(SocketIo& socket, SocialSession& session);

    /// The player's first nickname.
    Question<SocialReply> RequestCreateUser(const std::string& nickname);
    /// When the server doesn't know it yet.
    void RequestUpdateMaxLevel();
    /// The one that the player plays now.
    static int GetUserLevelForSocial();

private:
    void Authenticate();
    /// `user`: null for who has no nickname yet.
    void OnDoAuthenticateResult(bool isKnown, const SocialJson& user);
};

}  // namespace game
