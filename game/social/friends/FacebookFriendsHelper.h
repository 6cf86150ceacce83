#pragma once
#include <deque>
#include <map>
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/core/Service.h"

namespace game {

/// What the player's friends have scored in the levels that he has looked at in this run.
class FacebookFriendsHelper : public Service<FacebookFriendsHelper> {
public:
    void AddScores(int levelNo, std::vector<wire::FriendScore> friends);
    /// Null when it isn't known.
    const std::vector<wire::FriendScore>* GetScores(int levelNo) const;
    void Reset();

private:
    std::map<int, std::vector<wire::FriendScore>> scores;
    /// The levels, in the order in which they came.
    std::deque<int> levels;
};

}  // namespace game
