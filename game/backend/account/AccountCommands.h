#pragma once
#include <optional>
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

/// The ticket that a player types on a new device to go on there.
class LinkDeviceGenerateTicketCommand
    : public CommandFor<NoBody, wire::LinkDeviceGenerateTicketResponseMessage, std::optional<std::string>> {
public:
    LinkDeviceGenerateTicketCommand() : CommandFor(wire::LINK_DEVICE_GENERATE_TICKET_MSG) {}

private:
    std::optional<std::string> Succeeded(const wire::LinkDeviceGenerateTicketResponseMessage& answer) override
    {
        return answer.linkticket();
    }
};

/// This device goes on as the player of that ticket. Calls back when the player's progress is here, or can't be fetched
/// now.
class LinkDeviceLoginCommand : public CommandFor<wire::LinkDeviceLoginMessage, wire::LinkDeviceLoginResponseMessage> {
public:
    explicit LinkDeviceLoginCommand(std::string ticket)
        : CommandFor(wire::LINK_DEVICE_LOGIN_MSG), ticket(std::move(ticket))
    {
    }
    void CallBack() override;

private:
    void Write(wire::LinkDeviceLoginMessage& message) override { message.set_linkticket(ticket); }
    bool Succeeded(const wire::LinkDeviceLoginResponseMessage& answer) override;
    std::string ticket;
};

}  // namespace game
