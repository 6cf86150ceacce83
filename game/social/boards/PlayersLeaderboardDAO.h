#pragma once
#include "game/backend/calls/Reply.h"
#include "game/social/boards/BoardDao.h"
#include "game/social/boards/OwnStanding.h"

namespace game {

struct PlayersLeaderboardEntity : Entity {
    std::string NickName;
    std::int64_t TeamId = -1;
    std::string TeamName, Badge;
    /// The level that is played.
    int Score = 0;
    int CLScore = 0;
    /// When that was reached: the earlier ranks first among equals.
    std::int64_t UpdateTime = 0;
    std::int64_t UserId = 0;
    int LeaderboardType = int(BoardType::Global);
};

/// The best players.
class PlayersLeaderboardDAO : public Service<PlayersLeaderboardDAO>, public BoardDao<PlayersLeaderboardEntity> {
public:
    PlayersLeaderboardDAO();

    std::vector<PlayersLeaderboardEntity> GetLeaderBoardEntries(BoardType type) const;
    void UpdateFromBackend(const wire::GetPlayersLeaderboardResponseMessage& board, BoardType type);
    /// If he is on them.
    void UpdateCurrentUser(const OwnStanding& own);
};

}  // namespace game
