/*
 * Reads teams, their members and suggested teams from the server's JSON, and ranks and sums up the
 * members. A Team takes its members and open requests as maps by id, then brings the members'
 * weekly help counts to one common week. ForgetHelpBefore does the clearing and can be used again
 * when a new week begins. RankedMembers and Score work on the members that were loaded, not on the
 * team's stated Count.
 */
#include "game/social/records/Team.h"

#include <algorithm>
#include <functional>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "game/Prelude.h"
#include "game/core/Numbers.h"

namespace game {

namespace {

/// An object of records by their ids.
template <class Record>
std::map<std::int64_t, Record> ReadMap(const char* key, const SocialJson& object)
{
    // JSON keys are text, so "12" becomes 12. An entry whose key is no number or whose value is no
    // object is left out, and the others are still read.
    std::map<std::int64_t, Record> records;
    const SocialJson& all = ComicJson::Get(key, object);
    if (all.is_object())
        for (auto& [id, record] : all.items())
            if (auto number = ReadNumber<std::int64_t>(id); number && record.is_object())
                records.emplace(*number, record);
    return records;
}

}  // namespace

// CLScore isn't read here and keeps its initial value, though ranking, Score and ToString use it.
SocialUser::SocialUser(const SocialJson& user)
    : Id(ComicJson::GetLong("id", user)),
      Campaigns(ComicJson::GetInt("campaigns", user)),
      TeamId(ComicJson::GetLong("teamId", user)),
      OrderNo(ComicJson::GetInt("orderNo", user)),
      HelpWeek(ComicJson::GetInt("helpWeek", user)),
      HelpCount(ComicJson::GetInt("helpCount", user)),
      KickedCount(ComicJson::GetInt("kickedCount", user)),
      MaxLevelReached(ComicJson::GetInt("maxLevelReached", user)),
      Nick(ComicJson::GetString("nick", user)),
      Country(ComicJson::GetString("country", user))
{
}

std::string SocialUser::ToString() const
{
    return "Social User Id:" + std::to_string(Id) + ", Nick:" + Nick + ", Country:" + Country +
           ", TeamId:" + std::to_string(TeamId) + ", OrderNo:" + std::to_string(OrderNo) +
           ", KickedCount:" + std::to_string(KickedCount) + ", Helps:" + std::to_string(HelpCount) +
           ", CLScore:" + std::to_string(CLScore);
}

// Closed holds for 1, true or "1", as GetLong turns each of them into 1.
Team::Team(const SocialJson& team)
    : Id(ComicJson::GetLong("id", team)),
      Name(ComicJson::GetString("name", team)),
      Desc(ComicJson::GetString("desc", team)),
      Country(ComicJson::GetString("country", team)),
      Badge(ComicJson::GetString("badge", team)),
      Count(ComicJson::GetInt("count", team)),
      Manager(ComicJson::GetLong("manager", team)),
      Level(ComicJson::GetInt("level", team)),
      Closed(ComicJson::GetLong("closed", team) == 1),
      HelpWeek(ComicJson::GetInt("helpWeek", team)),
      HelpsCount(ComicJson::GetInt("helpCount", team)),
      Members(ReadMap<SocialUser>("loadedUsers", team)),
      Helps(ReadMap<LifeRequest>("loadedHelps", team))
{
    // A count belongs to the week in which the member last helped. With weeks 10, 11 and 11 the
    // latest is 11, so the first member's count becomes 0 and the others keep theirs. A team
    // without members stays at 0.
    std::int64_t latest = 0;
    for (auto& [id, member] : Members)
        latest = std::max(latest, member.HelpWeek);
    // Must come before the weeks are made equal; afterwards nobody would be behind and old counts
    // would stay.
    ForgetHelpBefore(latest);
    for (auto& [id, member] : Members)
        member.HelpWeek = latest;
}

std::vector<SocialUser> Team::RankedMembers() const
{
    std::vector<SocialUser> ranked;
    for (auto& [id, member] : Members)
        ranked.push_back(member);
    // Highest rank first, by the key that MemberRank makes of each member. The list holds copies,
    // so changing it doesn't change the team.
    std::ranges::sort(ranked, std::greater(), [](const SocialUser& member) {
        return MemberRank(member.MaxLevelReached, member.CLScore, member.HelpWeek, member.HelpCount, member.Id);
    });
    return ranked;
}

std::int64_t Team::Score() const
{
    std::int64_t score = 0;
    for (auto& [id, member] : Members)
        score += member.MaxLevelReached + member.CLScore;
    return score;
}

// Leaves HelpWeek as it is: a caller that starts a new week has to set it too. Members already at
// the given week keep their count.
void Team::ForgetHelpBefore(std::int64_t week)
{
    for (auto& [id, member] : Members)
        if (member.HelpWeek < week) member.HelpCount = 0;
}

std::string Team::ToString() const
{
    return "Team:  Id: " + std::to_string(Id) + ", Name: " + Name + ", Desc: " + Desc + ", Country: " + Country +
           ", Count: " + std::to_string(Count) + ", Manager: " + std::to_string(Manager) +
           ", Level: " + std::to_string(Level) + ", Badge: " + Badge + ", Closed: " + (Closed ? "True" : "False") +
           ", HelpWeek " + std::to_string(HelpWeek);
}

// SuggestedTime comes from the local clock at the moment of reading, not from the server, so it
// tells how old the suggestion is.
SuggestedTeam::SuggestedTeam(const SocialJson& team)
    : Id(ComicJson::GetLong("id", team)),
      Manager(ComicJson::GetLong("manager", team)),
      Level(ComicJson::GetInt("level", team)),
      Count(ComicJson::GetInt("count", team)),
      HelpCount(ComicJson::GetInt("helpCount", team)),
      HelpWeek(ComicJson::GetInt("helpWeek", team)),
      Name(ComicJson::GetString("name", team)),
      Badge(ComicJson::GetString("badge", team)),
      Description(ComicJson::GetString("desc", team)),
      IsClosed(ComicJson::GetLong("closed", team) == 1),
      SuggestedTime(Clock::RealTime())
{
}

std::string SuggestedTeam::ToString() const
{
    return "SuggestedTeam: Id: " + std::to_string(Id) + ", Name: " + Name + ", Count: " + std::to_string(Count) +
           ", Badge: " + Badge;
}

}  // namespace game
