#pragma once
#include <string>
#include <vector>

#include "game/backend/calls/Reply.h"

namespace game {

/// Where the answers of the boards' commands are stored. Nothing is, until `Stored` is set.
struct Leaderboards {
    enum Type { Global = 1, Local = 2 };
    virtual void UpdateFriends(const wire::GetFacebookLeaderboardResponseMessage&) {}
    virtual void UpdatePlayers(const wire::GetPlayersLeaderboardResponseMessage&, Type) {}
    virtual void UpdateTeams(const wire::GetTeamLeaderboardResponseMessage&, Type) {}
    /// The player's country in its own language.
    virtual void UpdateLocalizedCountry(const std::string&) {}
    /// What has been seen of a team meanwhile.
    virtual void UpdateTeamScore(std::int64_t /*teamId*/, std::int64_t /*score*/) {}
    virtual void AddFriendScores(int /*level*/, const std::vector<wire::FriendScore>&) {}

    static Leaderboards& Get()
    {
        static Leaderboards none;
        return Stored ? *Stored : none;
    }
    static inline Leaderboards* Stored = nullptr;

protected:
    ~Leaderboards() = default;
};

}  // namespace game
