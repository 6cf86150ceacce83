#include "game/social/boards/RegisterBoards.h"

#include "game/core/outward/PlayerLink.h"
#include "game/map/pages/MapPages.h"
#include "game/social/boards/LeaderboardPageController.h"
#include "game/social/boards/OwnStanding.h"
#include "game/social/boards/TeamLeaderboardDAO.h"

namespace game {

namespace {

void RedrawBoards()
{
    if (auto* page = LeaderboardPageController::InstanceOrNull()) page->UpdateLeaderboardScrolls();
}

/// The player counts for the new team at once.
void ChangeTeam(std::int64_t former)
{
    const OwnStanding own;
    if (former == own.TeamId || (former == 0 && own.TeamId < 0)) return;
    TeamLeaderboardDAO::Instance().UpdateUserTeamIfPossible(former, -own.Score());
    TeamLeaderboardDAO::Instance().UpdateUserTeamIfPossible(own.TeamId, own.Score());
    RedrawBoards();
}

}  // namespace

void RegisterBoards()
{
    MapPages::Set(MapPage::Leaderboard, LeaderboardPageController::Prefab);
    PlayerLink::teamChanged.Listen(ChangeTeam);
    PlayerLink::nickNameChanged.Listen(RedrawBoards);
}

}  // namespace game
