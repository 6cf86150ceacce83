#pragma once
#include <string>

#include "game/backend/calls/Command.h"
#include "game/core/outward/BackendLink.h"

namespace game {

/// This device logs in as this player from now on.
class AutoLoginIdCommand : public CommandFor<wire::AutoLoginIdMessage, wire::AutoLoginIdResponseMessage> {
public:
    AutoLoginIdCommand();

private:
    void Write(wire::AutoLoginIdMessage& message) override { message.set_autologinid(deviceId); }
    bool Succeeded(const wire::AutoLoginIdResponseMessage& answer) override;
    std::string deviceId;
};

/// When a user has consented to the use of data.
class ConsentAddCommand : public CommandFor<wire::ConsentAddMessage, wire::ConsentAddResponseMessage> {
public:
    explicit ConsentAddCommand(const ConsentRecord& record) : CommandFor(wire::CONSENT_ADD_MSG), record(record) {}

private:
    void Write(wire::ConsentAddMessage& message) override;
    bool Succeeded(const wire::ConsentAddResponseMessage& answer) override;
    bool Failed(const Reply& reply) override;
    ConsentRecord record;
};

}  // namespace game
