#pragma once
#include "game/backend/calls/Command.h"

namespace game {

/// How far the server's levels go, which builds it still serves, and whether a daily bonus waits. Asks the player for
/// an update when this build is too old.
class GetInfoCommand : public CommandFor<NoBody, wire::GetInfoResponseMessage> {
public:
    GetInfoCommand() : CommandFor(wire::GET_INFO_MSG) {}

private:
    bool Succeeded(const wire::GetInfoResponseMessage& answer) override;
    bool Failed(const Reply& reply) override;
    static void ShowForceUpdateMessageIfNecessary();
};

}  // namespace game
