#pragma once
#include "game/backend/calls/Command.h"

namespace game {

/// How far the team is with its chest.
class TcGetStatusCommand : public CommandFor<wire::TcStatusMessage, wire::TcStatusResponseMessage> {
public:
    /// `focusIn`: the map waits for it, to go on with what it shows a player who has come back.
    TcGetStatusCommand(std::int64_t teamId, int eventId, bool focusIn)
        : CommandFor(wire::TC_STATUS_MSG), teamId(teamId), eventId(eventId), focusIn(focusIn)
    {
    }
    void CallBack() override;

private:
    void Write(wire::TcStatusMessage& message) override;
    bool Succeeded(const wire::TcStatusResponseMessage& answer) override;
    std::int64_t teamId;
    int eventId;
    bool focusIn, answered = false;
};

/// Tells the server that the player has taken the team chest's rewards. Repeated with every start until it has arrived.
class TcClaimCommand : public CommandFor<wire::TcClaimMessage, wire::TcClaimResponseMessage> {
public:
    TcClaimCommand(std::int64_t teamId, int eventId) : CommandFor(wire::TC_CLAIM_MSG), teamId(teamId), eventId(eventId)
    {
    }

private:
    void Write(wire::TcClaimMessage& message) override;
    bool Succeeded(const wire::TcClaimResponseMessage& answer) override;
    std::int64_t teamId;
    int eventId;
};

}  // namespace game
