/*
 * Stores the player and his friends of the social network as one ranked table. The data of a
 * friend's row comes from two sides: UpdateFriends decides which friends have a row and what they
 * are called, and UpdateFromBackend fills in level, team and scores for rows that exist. Friends
 * therefore have to be updated first, or the server's entries for new ones are passed over. The
 * player's own row is written by UpdateCurrentUser and survives changes of the friends.
 */
#include "game/social/boards/FacebookLeaderboardDAO.h"

#include "game/core/identity/UserIdHelper.h"

namespace game {

// The second list names the columns that an older table may lack. There clScore starts at 0 for
// existing rows, while teamName and nickName are added without NOT NULL and may be null until a
// row is written again.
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
               {{"teamName", "TEXT"}, {"nickName", "TEXT"}, {"clScore", "INTEGER NOT NULL DEFAULT(0)"}},
               "Migrated from old Leaderboard Database. This table has teamname column!")
{
}

std::vector<LeaderboardItemEntity> FacebookLeaderboardDAO::GetLeaderBoardEntries() const
{
    // Level and clScore count together: level 500 with 30 comes before level 520 with 0. At equal
    // sums the higher level wins, then the name decides.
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

FacebookLeaderboardDAO::Rows FacebookLeaderboardDAO::RowsById() const
{
    Rows rows;
    for (LeaderboardItemEntity& row : FindAll())
        rows.emplace(row.FacebookId, std::move(row));
    return rows;
}

void FacebookLeaderboardDAO::UpdateFriends(const std::vector<FacebookFriend>& friends)
{
    Transaction all;
    Rows others = RowsById();
    for (const FacebookFriend& one : friends) {
        // Taking each friend out of the map leaves those who are no friends any more. With A and B
        // stored and B and C told, B is updated, C is created and A is deleted.
        auto known = others.extract(one.Id);
        // A known friend keeps his level, team and scores; a new one starts at level 0 with team
        // -1.
        LeaderboardItemEntity row = known ? known.mapped() : LeaderboardItemEntity{.FacebookId = one.Id};
        row.Name = one.Name;
        known ? UpdateEntity(row) : CreateEntity(row);
    }
    // The player isn't among his own friends, so his row would be deleted below.
    others.erase(UserIdHelper::Instance().FacebookId());
    for (const auto& [id, row] : others)
        DeleteEntity(row);
    all.Commit();
}

void FacebookLeaderboardDAO::UpdateFromBackend(const wire::GetFacebookLeaderboardResponseMessage& board)
{
    Transaction all;
    Rows rows = RowsById();
    for (const wire::FacebookLeaderboardEntry& told : board.leaderboard()) {
        auto known = rows.find(told.facebookid());
        if (known == rows.end()) continue;  // no friend any more
        // Name is left alone, as it comes from the social network. Rows that the answer doesn't
        // mention keep their old values.
        LeaderboardItemEntity& row = known->second;
        row.Level = told.level();
        row.TeamId = told.teamid();
        row.Badge = told.badge();
        row.Score = told.score();
        row.TeamName = told.teamname();
        row.NickName = told.nickname();
        row.CLScore = told.clscore();
        UpdateEntity(row);
    }
    all.Commit();
}

void FacebookLeaderboardDAO::UpdateCurrentUser(const OwnStanding& own)
{
    if (own.FacebookId.empty()) return;
    auto known = CreateEntityFromSql("select * from Leaderboard where facebookId = ?", {own.FacebookId});
    // Starts from the stored row, so that it is updated in place and not added a second time.
    LeaderboardItemEntity row = known.value_or(LeaderboardItemEntity{.FacebookId = own.FacebookId});
    own.WriteTo(row);
    row.Name = own.Name;
    row.Level = own.Level;
    CreateOrUpdate(row);
}

}  // namespace game
