/*
 * Remembers friends' scores for up to 1000 levels, and beyond that drops the level that was added
 * first.
 */
#include "game/social/friends/FacebookFriendsHelper.h"

namespace game {

void FacebookFriendsHelper::AddScores(int levelNo, std::vector<wire::FriendScore> friends)
{
    constexpr std::size_t MostLevels = 1000;
    // A level that comes again keeps its place, so each number stands in the queue once.
    if (!scores.contains(levelNo)) levels.push_back(levelNo);
    scores[levelNo] = std::move(friends);
    if (levels.size() <= MostLevels) return;
    scores.erase(levels.front());
    levels.pop_front();
}

const std::vector<wire::FriendScore>* FacebookFriendsHelper::GetScores(int levelNo) const
{
    auto found = scores.find(levelNo);
    return found == scores.end() ? nullptr : &found->second;
}

void FacebookFriendsHelper::Reset()
{
    scores.clear();
    levels.clear();
}

}  // namespace game
