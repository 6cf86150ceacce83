#include "game/social/boards/TeamLeaderboardDAO.h"

namespace game {

TeamLeaderboardDAO::TeamLeaderboardDAO()
    : BoardDao("TeamLeaderboard",
               {{"teamId", "INTEGER NOT NULL", &TeamLeaderboardItemEntity::TeamId},
                {"name", "TEXT NOT NULL", &TeamLeaderboardItemEntity::Name},
                {"count", "INTEGER NOT NULL", &TeamLeaderboardItemEntity::Count},
                {"badge", "TEXT NOT NULL", &TeamLeaderboardItemEntity::Badge},
                {"score", "INTEGER NOT NULL", &TeamLeaderboardItemEntity::Score},
                {"orderId", "INTEGER NOT NULL", &TeamLeaderboardItemEntity::OrderId},
                {"leaderboardType", "INTEGER DEFAULT 1", &TeamLeaderboardItemEntity::LeaderboardType}},
               {{"leaderboardType", "INTEGER DEFAULT 1"}}, "Migrated from old Team Leaderboard Database.")
{
}

std::vector<TeamLeaderboardItemEntity> TeamLeaderboardDAO::GetLeaderBoardEntries(BoardType type) const
{
    return Ranked("where leaderboardType = ?", "score desc", {std::int64_t(type)});
}

void TeamLeaderboardDAO::UpdateFromBackend(const wire::GetTeamLeaderboardResponseMessage& board, BoardType type)
{
    std::vector<TeamLeaderboardItemEntity> rows;
    for (const wire::TeamLeaderboardEntryData& told : board.teamlist())
        rows.push_back({.TeamId = told.id(),
                        .Name = told.name(),
                        .Count = told.count(),
                        .Badge = told.badge(),
                        .Score = told.score(),
                        .OrderId = told.order(),
                        .LeaderboardType = int(type)});
    Replace(type, rows);
}

bool TeamLeaderboardDAO::UpdateTeamScoreIfPossibleInAllLeaderboards(std::int64_t teamId, int score)
{
    bool changed = false;
    for (TeamLeaderboardItemEntity& row :
         CreateEntitiesFromManyRows("select * from TeamLeaderboard where teamId = ?", {teamId})) {
        if (row.Score == score) continue;
        row.Score = score;
        UpdateEntity(row);
        changed = true;
    }
    return changed;
}

void TeamLeaderboardDAO::UpdateUserTeamIfPossible(std::int64_t teamId, int delta)
{
    Database().ExecuteUpdate("update TeamLeaderboard set score = score + ? where teamId = ?",
                             {std::int64_t(delta), teamId});
}

}  // namespace game
