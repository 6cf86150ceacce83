#include "game/social/teams/TeamChangeCommand.h"

#include "game/core/Numbers.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

namespace {

constexpr const char* TeamChangeList = "TeamChangeList";  // 1-5012-77:2-5012-77
constexpr char ActionDeliminator = '-', ChangeDelimiter = ':';

std::string Kept()
{
    return SimpleDbPropertyDao::Instance().FindValueByKey(TeamChangeList).value_or("");
}

}  // namespace

TeamChangeCommand::TeamChangeCommand(Action action, std::int64_t userId, std::int64_t teamId) : TeamChangeCommand()
{
    Keep(action, userId, teamId);
}

void TeamChangeCommand::Keep(Action action, std::int64_t userId, std::int64_t teamId)
{
    if (userId == 0) return;
    std::string changes = Kept();
    if (!changes.empty()) changes += ChangeDelimiter;
    changes += std::to_string(action) + ActionDeliminator + std::to_string(userId) + ActionDeliminator +
               std::to_string(teamId);
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(TeamChangeList, changes);
}

std::vector<wire::TeamChangeAction> TeamChangeCommand::TeamChangedActionList()
{
    std::vector<wire::TeamChangeAction> changes;
    for (const std::string& text : Split(Kept(), ChangeDelimiter)) {
        const std::vector<std::string> parts = Split(text, ActionDeliminator);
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
    sent = Kept();
    for (const wire::TeamChangeAction& change : TeamChangedActionList())
        *message.add_actionlist() = change;
}

bool TeamChangeCommand::Succeeded(const wire::TeamChangeResponseMessage& answer)
{
    const std::string kept = Kept();
    if (answer.success() != 1 || !kept.starts_with(sent)) return false;
    // What has happened since stays.
    if (kept.size() > sent.size() + 1)
        SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(TeamChangeList, kept.substr(sent.size() + 1));
    else
        SimpleDbPropertyDao::Instance().DeleteByKey(TeamChangeList);
    return true;
}

}  // namespace game
