#pragma once
#include <string>
#include <vector>

#include "game/backend/calls/Command.h"

namespace game {

/// Tells the server who has joined, left or been removed from a team. What isn't confirmed yet is kept, also across
/// restarts, and goes again with the next start.
class TeamChangeCommand : public CommandFor<wire::TeamChangeMessage, wire::TeamChangeResponseMessage> {
public:
    enum Action { JOIN = 1, LEAVE = 2, KICK = 3 };

    /// All that is kept.
    TeamChangeCommand() : CommandFor(wire::TEAM_CHANGE_MSG) {}
    /// This change too. User 0 is nobody.
    TeamChangeCommand(Action action, std::int64_t userId, std::int64_t teamId);

    /// Keeps it for the next command.
    static void Keep(Action action, std::int64_t userId, std::int64_t teamId);
    static std::vector<wire::TeamChangeAction> TeamChangedActionList();

private:
    void Write(wire::TeamChangeMessage& message) override;
    bool Succeeded(const wire::TeamChangeResponseMessage& answer) override;
    std::string sent;
};

}  // namespace game
