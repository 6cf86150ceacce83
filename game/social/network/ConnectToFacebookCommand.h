#pragma once
#include <string>

#include "game/backend/calls/Command.h"

namespace game {

struct SocialConnection {
    bool Succeeded = false;
    /// Another user plays here now, whose progress a full sync has to bring.
    bool UserChanged = false;
    /// The first time for this account: it has earned `ConnectToFacebookCommand::FacebookConnectReward`.
    bool IsNewFBLogin = false;
};

/// The player has signed in with the social network: finds the account that belongs to it.
class ConnectToFacebookCommand
    : public CommandFor<wire::FacebookConnectMessage, wire::FacebookConnectResponseMessage, SocialConnection> {
public:
    static constexpr int FacebookConnectReward = 100;
    /// `token`: the social network's access token.
    explicit ConnectToFacebookCommand(std::string token) : CommandFor(wire::FB_CONNECT_MSG), token(std::move(token)) {}

private:
    void Write(wire::FacebookConnectMessage& message) override;
    SocialConnection Succeeded(const wire::FacebookConnectResponseMessage& answer) override;
    std::string token;
};

}  // namespace game
