#pragma once
#include "game/backend/calls/Command.h"

namespace game {

struct Login {
    bool Succeeded = false;
    /// The server knows this player already: what it has comes before anything else.
    bool Restore = false;
};

/// Asks the server who this player is. Sent by `BackendCaller` alone, before the first other command.
class LoginCommand : public CommandFor<wire::LoginMessage, wire::LoginResponseMessage, Login> {
public:
    LoginCommand() : CommandFor(wire::LOGIN_MSG) {}

private:
    void Write(wire::LoginMessage& message) override;
    Login Succeeded(const wire::LoginResponseMessage& answer) override;

    /// The server has heard nothing yet of what is on this device.
    bool isFirst = false;
};

}  // namespace game
