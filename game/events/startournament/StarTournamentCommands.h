#pragma once
#include "game/backend/calls/Command.h"

namespace game {

/// The player's place in the star tournament. True when the event has taken it.
class StGetStatusCommand : public CommandFor<wire::StStatusMessage, wire::StStatusResponseMessage> {
public:
    /// Group 0: none yet. `withList`: the other players too.
    StGetStatusCommand(std::int64_t groupId, bool withList)
        : CommandFor(wire::ST_STATUS_MSG), groupId(groupId), withList(withList)
    {
    }
    void CallBack() override;

private:
    void Write(wire::StStatusMessage& message) override;
    bool Succeeded(const wire::StStatusResponseMessage& answer) override;
    std::int64_t groupId;
    bool withList, answered = false;
};

/// Whether the reward is the player's: also when the answer got lost.
class StClaimCommand : public CommandFor<wire::StClaimMessage, wire::StClaimResponseMessage> {
public:
    explicit StClaimCommand(std::int64_t groupId) : CommandFor(wire::ST_CLAIM_MSG), groupId(groupId) {}

private:
    void Write(wire::StClaimMessage& message) override { message.set_groupid(groupId); }
    bool Succeeded(const wire::StClaimResponseMessage& answer) override { return answer.success() != 0; }
    bool Failed(const Reply& reply) override { return reply.MayHaveArrived; }
    std::int64_t groupId;
};

}  // namespace game
