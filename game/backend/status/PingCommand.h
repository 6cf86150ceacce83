#pragma once
#include "engine/core/Signal.h"
#include "game/backend/calls/Command.h"
#include "game/core/PerStart.h"

namespace game {

/// Asks whether device and server agree. The answer sets the server's clock, switches features on and off, and leads on
/// to the commands of the game's start or to a full sync. Tries again by itself for a while.
class PingCommand : public CommandFor<NoBody, wire::PingResponseMessage> {
public:
    /// The server doesn't want devices to be compared.
    static constexpr const char* Skip = "skip";

    /// The server's staff asks for this device's log.
    static inline PerStart<engine::Signal<>> LogsWanted;

    PingCommand() : CommandFor(wire::PING_MSG) {}
    wire::GenericMessage CreateBackendGenericMessage() override;
    void CallBack() override;

private:
    bool Succeeded(const wire::PingResponseMessage& answer) override;
    bool Failed(const Reply& reply) override;
    static void ProcessRequestedCommands(int bits);
    static void ProcessFeatureFlags(int bits);
    bool IsFullSyncNeeded() const;

    enum class Next { Nothing, Compare, SyncFull, PingAgain } next = Next::Nothing;
    wire::PingResponseMessage pong;
    /// What the device knew when it asked. An old save knows less than the server remembers of it.
    int namedSyncId = 0;
};

}  // namespace game
