#pragma once
#include <optional>
#include <string>

#include "game/social/connection/SocialSession.h"

namespace game {

/// How the player came to join a team. Statistics tell it.
struct JoinOrigin {
    enum Referral {
        REF_SUGGESTED = 0,
        REF_SEARCH = 1,
        REF_FRIEND_LEADERBOARD = 2,
        REF_TEAM_LEADERBOARD = 3,
        REF_PLAYER_LEADERBOARD = 4,
        REF_STAR_LEADERBOARD = 5,
        REF_JOIN_BACK = 6,
        REF_TEAM_TOURNAMENT = 7
    };
    static constexpr const char *JOIN = "Join", *CHANGE = "Change", *CREATE = "Create", *ACCEPT = "Accept";

    const char* Type = JOIN;
    /// A `Referral`.
    std::optional<int> From;
    /// The row that he found it in, if there was one.
    std::optional<SuggestedTeam> Row;
};

/// The player joins a team.
struct JoinTeamAction {
    /// Of `OnceDataHelper`: he waits for the leader of this closed team to let him in.
    static std::string GenerateIsPendingKey(std::int64_t teamId);

    static RoutineFor<bool> Run(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin);
    /// With all that the player and the statistics hear of it.
    static RoutineFor<SocialReply> Try(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin);
    /// The team doesn't take him. Otherwise he may be in it all the same, and the next login tells.
    static bool IsRefused(const SocialReply& reply);
    /// The game has connected again: he is in this team already.
    static Routine Return(Ref<SocialHelper> social, std::int64_t teamId);

    /// He is in it now.
    static void Apply(SocialHelper& social, const JoinData& data);
};

}  // namespace game
