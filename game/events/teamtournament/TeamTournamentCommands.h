#pragma once
#include "game/backend/calls/Command.h"

namespace game {

/// The team's place in the team tournament. True when the event has taken it.
class TtGetStatusCommand : public CommandFor<wire::TtStatusMessage, wire::TtStatusResponseMessage> {
public:
    TtGetStatusCommand(std::int64_t eventId, std::int64_t groupId, std::int64_t teamId)
        : CommandFor(wire::TT_STATUS_MSG), eventId(eventId), groupId(groupId), teamId(teamId)
    {
    }

private:
    void Write(wire::TtStatusMessage& message) override;
    bool Succeeded(const wire::TtStatusResponseMessage& answer) override;
    std::int64_t eventId, groupId, teamId;
};

/// Whether the reward is the player's: also when the answer got lost.
class TtClaimCommand : public CommandFor<wire::TtClaimMessage, wire::TtClaimResponseMessage> {
public:
    TtClaimCommand(std::int64_t eventId, int rank) : CommandFor(wire::TT_CLAIM_MSG), eventId(eventId), rank(rank) {}

private:
    void Write(wire::TtClaimMessage& message) override;
    bool Succeeded(const wire::TtClaimResponseMessage& answer) override { return answer.success() != 0; }
    bool Failed(const Reply& reply) override { return reply.MayHaveArrived; }
    std::int64_t eventId;
    int rank;
};

}  // namespace game
