#pragma once
#include <algorithm>
#include <cstdint>
#include <string>

namespace game {

/// The player, as the leaderboards show him. The server may not have heard of the last level yet.
struct OwnStanding {
    /// Now.
    OwnStanding();

    std::int64_t UserId = 0;
    /// Empty for who isn't signed in to the social network.
    std::string FacebookId, Name, NickName;
    /// The highest won one.
    int Level = 0;
    int LeagueScore = 0;

    /// -1: none.
    std::int64_t TeamId = -1;
    std::string TeamName, TeamBadge;
    /// What he counts for in his team.
    int Score() const { return Level + 1 + LeagueScore; }

    /// Brings the player's own row of a board up to date.
    template <class Row>
    void WriteTo(Row& row) const
    {
        row.NickName = NickName;
        row.CLScore = std::max(row.CLScore, LeagueScore);
        // Only the team's own server knows the badge.
        if (TeamId != row.TeamId || !TeamBadge.empty()) row.Badge = TeamBadge;
        row.TeamId = TeamId;
        row.TeamName = TeamName;
    }
};

}  // namespace game
