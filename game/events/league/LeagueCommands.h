#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/backend/calls/Batch.h"

namespace game {

/// The champions league's state for the player.
class CLGetStatusCommand : public CommandFor<wire::ClStatusMessage, wire::ClStatusResponseMessage,
                                             std::optional<wire::ClStatusResponseMessage>> {
public:
    CLGetStatusCommand() : CommandFor(wire::CL_STATUS_MSG) {}
    /// Asks for the league itself; `onTime`: while the map is shown.
    static void AddTo(Batch& batch, bool onTime);

private:
    void Write(wire::ClStatusMessage& message) override;
};

/// The answer may be a no that the player can mend: `NO_NICKNAME`.
class CLJoinCommand
    : public CommandFor<wire::ClJoinMessage, wire::ClJoinResponseMessage, std::optional<wire::ClJoinResponseMessage>> {
public:
    explicit CLJoinCommand(std::string nickName = "") : CommandFor(wire::CL_JOIN_MSG), nickName(std::move(nickName)) {}

private:
    void Write(wire::ClJoinMessage& message) override;
    std::string nickName;
};

/// The table of the player's group.
class CLGetLeaderboardCommand : public CommandFor<wire::ClGetLeaderboardMessage, wire::ClGetLeaderboardResponseMessage,
                                                  std::optional<wire::ClGetLeaderboardResponseMessage>> {
public:
    CLGetLeaderboardCommand() : CommandFor(wire::CL_GET_LEADERBOARD_MSG) {}

private:
    void Write(wire::ClGetLeaderboardMessage& message) override;
};

/// Tells the server which stage the player has reached.
class CLSyncLevelCommand : public CommandFor<wire::ClSyncLevelMessage> {
public:
    CLSyncLevelCommand() : CommandFor(wire::CL_SYNC_LEVEL_MSG) {}

private:
    void Write(wire::ClSyncLevelMessage& message) override;
    bool Succeeded(const NoBody&) override;
    int stage = 0, stars = 0;
};

/// Whether the reward is the player's: also when the answer got lost.
class CLClaimCommand : public CommandFor<wire::ClClaimMessage> {
public:
    CLClaimCommand() : CommandFor(wire::CL_CLAIM_MSG) {}

private:
    void Write(wire::ClClaimMessage& message) override;
    bool Failed(const Reply& reply) override { return reply.MayHaveArrived; }
};

}  // namespace game
