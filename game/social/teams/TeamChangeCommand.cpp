/*
 * Keeps team changes in a stored text until the server confirms them. Keep appends a change, Write
 * sends the whole list and remembers its text, and Succeeded cuts exactly that text off the front.
 * Changes must therefore only ever be added at the end.
 */
#include "game/social/teams/TeamChangeCommand.h"

#include "game/core/Numbers.h"
#include "game/core/stores/Stored.h"

namespace game {

namespace {

Stored<std::string> TeamChangeList{"TeamChangeList"};  // 1-5012-77:2-5012-77
constexpr char ActionDeliminator = '-', ChangeDelimiter = ':';

}  // namespace

TeamChangeCommand::TeamChangeCommand(Action action, std::int64_t userId, std::int64_t teamId) : TeamChangeCommand()
{
    Keep(action, userId, teamId);
}

void TeamChangeCommand::Keep(Action action, std::int64_t userId, std::int64_t teamId)
{
    if (userId == 0) return;
    std::string changes = TeamChangeList.Get();
    if (!changes.empty()) changes += ChangeDelimiter;
    // The ids must not be negative, since a minus sign would read as a delimiter.
    changes += std::to_string(action) + ActionDeliminator + std::to_string(userId) + ActionDeliminator +
               std::to_string(teamId);
    TeamChangeList = changes;
}

std::vector<wire::TeamChangeAction> TeamChangeCommand::TeamChangedActionList()
{
    std::vector<wire::TeamChangeAction> changes;
    for (const std::string& text : Split(TeamChangeList.Get(), ChangeDelimiter)) {
        const std::vector<std::string> parts = Split(text, ActionDeliminator);
        // Entries that can't be read are left out of the message, but go from the store with the
        // rest once it is confirmed.
        if (parts.size() < 3) continue;
        auto action = ReadInt(parts[0]);
        auto user = ReadNumber<std::int64_t>(parts[1]), team = ReadNumber<std::int64_t>(parts[2]);
        if (!action || !user || !team) continue;
        wire::TeamChangeAction& change = changes.emplace_back();
        change.set_action(*action);
        change.set_userid(*user);
        change.set_teamid(*team);
    }
    return changes;
}

void TeamChangeCommand::Write(wire::TeamChangeMessage& message)
{
    sent = TeamChangeList.Get();
    for (const wire::TeamChangeAction& change : TeamChangedActionList())
        *message.add_actionlist() = change;
}

bool TeamChangeCommand::Succeeded(const wire::TeamChangeResponseMessage& answer)
{
    std::string kept = TeamChangeList.Get();
    // Two commands may overlap: if the first confirms A and leaves B, the second, which sent A:B,
    // no longer matches, and B stays to be sent again.
    if (answer.success() != 1 || !kept.starts_with(sent)) return false;
    // What has happened since stays.
    kept.erase(0, sent.size());
    // After "1-5012-77" is cut from "1-5012-77:2-5012-77", the delimiter in front must go too.
    if (kept.starts_with(ChangeDelimiter)) kept.erase(0, 1);
    if (kept.empty())
        TeamChangeList.Clear();
    else
        TeamChangeList = kept;
    return true;
}

}  // namespace game
