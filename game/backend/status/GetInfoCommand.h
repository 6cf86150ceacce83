#pragma once
#include "engine/core/Signal.h"
#include "game/backend/calls/Command.h"
#include "game/core/PerStart.h"

namespace game {

/// How far the server's levels go, and which builds it still serves. Asks the player for an update when this build is
/// too old.
class GetInfoCommand : public CommandFor<NoBody, wire::GetInfoResponseMessage> {
public:
    GetInfoCommand() : CommandFor(wire::GET_INFO_MSG) {}
    /// For features that the server has put something in for.
    static inline PerStart<engine::Signal<const wire::GetInfoResponseMessage&>> Received;

private:
    bool Succeeded(const wire::GetInfoResponseMessage& answer) override;
    bool Failed(const Reply& reply) override;
    static void ShowForceUpdateMessageIfNecessary();
};

}  // namespace game
