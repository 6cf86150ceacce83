#pragma once
#include <map>

#include "game/backend/calls/Reply.h"
#include "game/social/boards/BoardDao.h"
#include "game/social/boards/OwnStanding.h"
#include "game/social/network/SocialNetwork.h"

namespace game {

struct LeaderboardItemEntity : Entity {
    std::string FacebookId;
    /// In the social network.
    std::string Name;
    /// The highest won one.
    int Level = 0;
    std::int64_t TeamId = -1;
    std::string Badge;
    int Score = 0;
    std::string TeamName, NickName;
    int CLScore = 0;
};

/// The player and his friends of the social network.
class FacebookLeaderboardDAO : public Service<FacebookLeaderboardDAO>, public BoardDao<LeaderboardItemEntity> {
public:
    FacebookLeaderboardDAO();

    std::vector<LeaderboardItemEntity> GetLeaderBoardEntries() const;
    /// Of the others; -1 when there is none.
    int GetHighestFriendLevel() const;
    int GetFacebookFriendsCount() const;

    /// Who the friends are now. The server tells the rest of them.
    void UpdateFriends(const std::vector<FacebookFriend>& friends);
    void UpdateFromBackend(const wire::GetFacebookLeaderboardResponseMessage& board);
    void UpdateCurrentUser(const OwnStanding& own);

private:
    /// By the ids of the network.
    using Rows = std::map<std::string, LeaderboardItemEntity>;
    Rows RowsById() const;
};

}  // namespace game
