/*
 * Clears outdated help counts in a copy of the team's answer.
 */
#include "game/social/teams/TeamInfoCommands.h"

#include "game/core/clock/MorvexDateTime.h"

namespace game {

std::optional<wire::GetTeamInfoResponseMessage> GetTeamInfoCommand::Succeeded(
    const wire::GetTeamInfoResponseMessage& answer)
{
    wire::GetTeamInfoResponseMessage team = answer;
    const int week = MorvexDateTime::GetServerWeek();
    // In week 120, help from week 119 becomes 0; a week of 0 clears nothing.
    for (wire::TeamMemberInfo& member : *team.mutable_teammembers())
        if (week > 0 && member.helpweek() < week) member.set_helpcount(0);
    return team;
}

}  // namespace game
