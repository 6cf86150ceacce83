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

/// As with the star tournament.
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
