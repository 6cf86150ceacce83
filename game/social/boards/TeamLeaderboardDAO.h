#pragma once
#include "game/backend/calls/Reply.h"
#include "game/social/boards/BoardDao.h"

namespace game {

struct TeamLeaderboardItemEntity : Entity {
    std::int64_t TeamId = 0;
    std::string Name;
    /// Members.
    int Count = 0;
    std::string Badge;
    int Score = 0;
    /// The place that the server has told.
    int OrderId = 0;
    int LeaderboardType = int(BoardType::Global);
};

/// The best teams.
class TeamLeaderboardDAO : public Service<TeamLeaderboardDAO>, public BoardDao<TeamLeaderboardItemEntity> {
public:
    TeamLeaderboardDAO();

    std::vector<TeamLeaderboardItemEntity> GetLeaderBoardEntries(BoardType type) const;
    void UpdateFromBackend(const wire::GetTeamLeaderboardResponseMessage& board, BoardType type);
    /// Somebody knows it better. Whether that changes anything.
    bool UpdateTeamScoreIfPossibleInAllLeaderboards(std::int64_t teamId, int score);
    /// A player has joined it or left.
    void UpdateUserTeamIfPossible(std::int64_t teamId, int delta);
};

}  // namespace game
