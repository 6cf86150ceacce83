#pragma once
#include <optional>
#include <string>

#include "game/backend/calls/Command.h"

namespace game {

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
    void Write(wire::LinkDeviceLoginMessage& message) override;
    bool Succeeded(const wire::LinkDeviceLoginResponseMessage& answer) override;
    std::string ticket;
};

}  // namespace game
