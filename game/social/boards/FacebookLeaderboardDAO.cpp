#include "game/social/boards/FacebookLeaderboardDAO.h"

#include <algorithm>

#include "game/core/identity/UserIdHelper.h"

namespace game {

FacebookLeaderboardDAO::FacebookLeaderboardDAO()
    : BoardDao("Leaderboard",
               {{"facebookId", "TEXT NOT NULL", &LeaderboardItemEntity::FacebookId},
                {"name", "TEXT NOT NULL", &LeaderboardItemEntity::Name},
                {"level", "INTEGER NOT NULL", &LeaderboardItemEntity::Level},
                {"teamId", "INTEGER NOT NULL", &LeaderboardItemEntity::TeamId},
                {"badge", "TEXT NOT NULL", &LeaderboardItemEntity::Badge},
                {"score", "INTEGER NOT NULL", &LeaderboardItemEntity::Score},
                {"teamName", "TEXT NOT NULL", &LeaderboardItemEntity::TeamName},
                {"nickName", "TEXT NOT NULL", &LeaderboardItemEntity::NickName},
                {"clScore", "INTEGER NOT NULL DEFAULT(0)", &LeaderboardItemEntity::CLScore}},
               {{"teamName", "TEXT"}, {"nickName", "TEXT"}, {"clScore", "INTEGER NOT NULL DEFAULT(0)"}})
{
}

std::vector<LeaderboardItemEntity> FacebookLeaderboardDAO::GetLeaderBoardEntries() const
{
    return Ranked("", "level + clScore desc, level desc, clScore desc, name");
}

int FacebookLeaderboardDAO::GetHighestFriendLevel() const
{
    auto best = CreateEntityFromSql("select * from Leaderboard where facebookId <> ? order by level desc limit 1",
                                    {UserIdHelper::Instance().FacebookId()});
    return best ? best->Level : -1;
}

int FacebookLeaderboardDAO::GetFacebookFriendsCount() const
{
    return Count("select count(*) as cnt from Leaderboard where facebookId <> ?",
                 {UserIdHelper::Instance().FacebookId()});
}

std::optional<LeaderboardItemEntity> FacebookLeaderboardDAO::Find(const std::string& facebookId) const
{
    return CreateEntityFromSql("select * from Leaderboard where facebookId = ?", {facebookId});
}

void FacebookLeaderboardDAO::UpdateFriends(const std::vector<FacebookFriend>& friends)
{
    Transaction all;
    for (const LeaderboardItemEntity& row : FindAll())
        if (row.FacebookId != UserIdHelper::Instance().FacebookId() &&
            std::ranges::find(friends, row.FacebookId, &FacebookFriend::Id) == friends.end())
            DeleteEntity(row);
    for (const FacebookFriend& one : friends) {
        LeaderboardItemEntity row = Find(one.Id).value_or(LeaderboardItemEntity{.FacebookId = one.Id});
        row.Name = one.Name;
        CreateOrUpdate(row);
    }
    all.Commit();
}

void FacebookLeaderboardDAO::UpdateFromBackend(const wire::GetFacebookLeaderboardResponseMessage& board)
{
    Transaction all;
    for (const wire::FacebookLeaderboardEntry& told : board.leaderboard()) {
        auto row = Find(told.facebookid());
        if (!row) continue;  // no friend any more
        row->Level = told.level();
        row->TeamId = told.teamid();
        row->Badge = told.badge();
        row->Score = told.score();
        row->TeamName = told.teamname();
        row->NickName = told.nickname();
        row->CLScore = told.clscore();
        UpdateEntity(*row);
    }
    all.Commit();
}

void FacebookLeaderboardDAO::UpdateCurrentUser(const OwnStanding& own)
{
    if (own.FacebookId.empty()) return;
    LeaderboardItemEntity row = Find(own.FacebookId).value_or(LeaderboardItemEntity{.FacebookId = own.FacebookId});
    own.WriteTo(row);
    row.Name = own.Name;
    row.Level = own.Level;
    CreateOrUpdate(row);
}

}  // namespace game
