/*
 * Two requests to the server about teams: one for a team with its members, one for the league
 * scores of given users. Each keeps its parameters from construction until Write puts them into
 * the message. The optional result lets a caller tell a failed request from an answer.
 */
#pragma once
#include <optional>
#include <vector>

#include "game/backend/calls/Command.h"

namespace game {

/// A team with its members. Help of earlier weeks counts as 0.
class GetTeamInfoCommand : public CommandFor<wire::GetTeamInfoMessage, wire::GetTeamInfoResponseMessage,
                                             std::optional<wire::GetTeamInfoResponseMessage>> {
public:
    explicit GetTeamInfoCommand(int teamId) : CommandFor(wire::GET_TEAM_INFO_MSG), teamId(teamId) {}

private:
    void Write(wire::GetTeamInfoMessage& message) override { message.set_teamid(teamId); }
    std::optional<wire::GetTeamInfoResponseMessage> Succeeded(const wire::GetTeamInfoResponseMessage& answer) override;
    int teamId;
};

/// What some members have scored in the champions league.
class CLUserScoresCommand : public CommandFor<wire::ClUserScoresMessage, wire::ClUserScoresResponseMessage,
                                              std::optional<wire::ClUserScoresResponseMessage>> {
public:
    explicit CLUserScoresCommand(std::vector<std::int64_t> users)
        : CommandFor(wire::CL_USER_SCORES_MSG), users(std::move(users))
    {
    }

private:
    void Write(wire::ClUserScoresMessage& message) override
    {
        // Adds the ids in the order given; an empty list sends a message without ids.
        message.mutable_idlist()->Add(users.begin(), users.end());
    }
    std::vector<std::int64_t> users;
};

}  // namespace game
