#pragma once
#include <map>
#include <string>
#include <tuple>
#include <vector>

#include "game/social/records/ComicJson.h"
#include "game/social/records/LifeRequest.h"

namespace game {

/// A player as the team's server knows him.
struct SocialUser {
    SocialUser() = default;
    explicit SocialUser(const SocialJson& user);

    std::int64_t Id = 0, Campaigns = 0;
    /// 0: in none.
    std::int64_t TeamId = 0;
    std::int64_t OrderNo = 0;
    /// Lives given to team mates, and the server's week in which.
    std::int64_t HelpWeek = 0, HelpCount = 0;
    std::int64_t KickedCount = 0, MaxLevelReached = 0;
    std::string Nick, Country;
    /// In the champions league. The backend tells it.
    int CLScore = 0;

    bool operator==(const SocialUser& other) const { return Id == other.Id; }
    std::string ToString() const;
};

/// What every list of members is ordered by, the highest first: `std::ranges::sort(members, std::greater(), rankOf)`.
inline auto MemberRank(std::int64_t level, std::int64_t leagueScore, std::int64_t helpWeek, std::int64_t helpCount,
                       std::int64_t id)
{
    return std::tuple(level + leagueScore, level, leagueScore, helpWeek, helpCount, -id);
}

/// The player's own team.
struct Team {
    static constexpr int Capacity = 50;

    Team() = default;
    explicit Team(const SocialJson& team);

    std::int64_t Id = 0;
    std::string Name, Desc, Country;
    /// The name of its picture.
    std::string Badge;
    /// Members.
    std::int64_t Count = 0;
    /// The leader's user id.
    std::int64_t Manager = 0;
    /// That a player must have reached to join.
    std::int64_t Level = 0;
    bool Closed = false;
    std::int64_t HelpWeek = 0, HelpsCount = 0;
    /// By their ids.
    std::map<std::int64_t, SocialUser> Members;
    /// Open requests for lives, by who asks.
    std::map<std::int64_t, LifeRequest> Helps;

    /// In the order of `MemberRank`.
    std::vector<SocialUser> RankedMembers() const;
    /// The members' levels and league scores together.
    std::int64_t Score() const;
    /// Help of weeks before this one counts as none.
    void ForgetHelpBefore(std::int64_t week);
    std::string ToString() const;
};

/// A row of suggested or found teams.
struct SuggestedTeam {
    SuggestedTeam() = default;
    explicit SuggestedTeam(const SocialJson& team);

    std::int64_t Id = 0, Manager = 0, Level = 0, Count = 0, HelpCount = 0, HelpWeek = 0;
    std::string Name, Badge, Description;
    bool IsClosed = false;
    /// Real time since the start at which it was received.
    double SuggestedTime = 0;

    std::string ToString() const;
};

/// A player asks to join the leader's closed team.
struct JoinRequest {
    JoinRequest() = default;
    explicit JoinRequest(const SocialJson& request)
        : Id(ComicJson::GetLong("id", request)), Nick(ComicJson::GetString("nick", request))
    {
    }

    std::int64_t Id = 0;
    std::string Nick;
};

}  // namespace game
