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
    /// Leaves his team for another one, and joins the old one again when the new one is full.
    static RoutineFor<bool> Change(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin);
    /// The connection was lost, or the game killed, on the way from one team to another. If the next login finds him in
    /// none, he goes on.
    static bool IsOnTheWay();
    static RoutineFor<bool> GoOn(Ref<SocialHelper> social, JoinOrigin origin);
    /// He has chosen otherwise.
    static void ForgetChange();
    /// He would rather stay where he was: if he is out by now, the next login takes him back.
    static void TurnBack();
    /// The game has connected again: he is in this team already.
    static Routine Return(Ref<SocialHelper> social, std::int64_t teamId);

    /// He is in it now.
    static void Apply(SocialHelper& social, const JoinData& data);
};

}  // namespace game
