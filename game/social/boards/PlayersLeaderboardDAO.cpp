#include "game/social/boards/PlayersLeaderboardDAO.h"

namespace game {

PlayersLeaderboardDAO::PlayersLeaderboardDAO()
    : BoardDao("PlayersLeaderboard",
               {{"nickName", "TEXT NOT NULL", &PlayersLeaderboardEntity::NickName},
                {"teamId", "INTEGER NOT NULL", &PlayersLeaderboardEntity::TeamId},
                {"teamName", "TEXT NOT NULL", &PlayersLeaderboardEntity::TeamName},
                {"badge", "TEXT NOT NULL", &PlayersLeaderboardEntity::Badge},
                {"score", "INTEGER NOT NULL", &PlayersLeaderboardEntity::Score},
                {"clScore", "INTEGER NOT NULL DEFAULT(0)", &PlayersLeaderboardEntity::CLScore},
                {"updateTime", "INTEGER NOT NULL", &PlayersLeaderboardEntity::UpdateTime},
                {"userId", "INTEGER NOT NULL", &PlayersLeaderboardEntity::UserId},
                {"leaderboardType", "INTEGER DEFAULT 1", &PlayersLeaderboardEntity::LeaderboardType}},
               {{"leaderboardType", "INTEGER DEFAULT 1"}}, "Migrated from old Players Leaderboard Database.")
{
}

std::vector<PlayersLeaderboardEntity> PlayersLeaderboardDAO::GetLeaderBoardEntries(BoardType type) const
{
    return Ranked("where leaderboardType = ?", "score + clScore desc, score desc, clScore desc, updateTime",
                  {std::int64_t(type)});
}

void PlayersLeaderboardDAO::UpdateFromBackend(const wire::GetPlayersLeaderboardResponseMessage& board, BoardType type)
{
    std::vector<PlayersLeaderboardEntity> rows;
    for (const wire::PlayersLeaderboardEntry& told : board.leaderboard())
        rows.push_back({.NickName = told.nickname(),
                        .TeamId = told.teamid(),
                        .TeamName = told.teamname(),
                        .Badge = told.teambadge(),
                        .Score = told.score(),
                        .CLScore = told.clscore(),
                        .UpdateTime = told.updatetime(),
                        .UserId = told.userid(),
                        .LeaderboardType = int(type)});
    Replace(type, rows);
}

void PlayersLeaderboardDAO::UpdateCurrentUser(const OwnStanding& own)
{
    for (PlayersLeaderboardEntity& row :
         CreateEntitiesFromManyRows("select * from PlayersLeaderboard where userId = ?", {own.UserId})) {
        own.WriteTo(row);
        row.Score = own.Level + 1;
        UpdateEntity(row);
    }
}

}  // namespace game
