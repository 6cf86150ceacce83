#pragma once
#include <optional>
#include <string>

#include "game/events/rewards/Reward.h"

namespace game {

/// A player or a team in a ranking.
struct RankedEntry {
    /// From 1; 0 for a line that only says something, `Name`, about those that follow.
    int Rank = 0;
    std::string Name;
    /// The team of a player, where that matters.
    std::string Team;
    /// Of the team; empty for who is in none. Nothing where teams don't matter.
    std::optional<std::string> Badge;
    int Score = 0;
    Reward Prize;
    /// The player himself, or his team.
    bool IsOwn = false;
    /// That the row leads to; 0: to none.
    std::int64_t TeamId = 0;
    /// A team, whose prize is written with a blank between thousands.
    bool IsTeam = false;
};

}  // namespace game
