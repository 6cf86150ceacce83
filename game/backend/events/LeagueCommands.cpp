/*
 * Fills the champions league requests from what the league feature reports when each one is
 * written, and hands the results back to it. The level sync also keeps the stage and stars it
 * wrote, so that its confirmation names what was sent and not what the league holds by then.
 */
#include "game/backend/events/LeagueCommands.h"

#include "game/backend/features/IChampionsLeague.h"
#include "game/core/player/LevelHelper.h"

namespace game {

void CLGetStatusCommand::AddTo(Batch& batch, bool onTime)
{
    batch.Add(CLGetStatusCommand(), [onTime](auto& status) { IChampionsLeague::Get().StatusReceived(status, onTime); });
}

void CLGetStatusCommand::Write(wire::ClStatusMessage& message)
{
    IChampionsLeague& league = IChampionsLeague::Get();
    message.set_maxlevel(LevelHelper::Instance().GetHighestLevelUserWon());
    if (league.IsInChampionsLeague()) message.set_groupid(league.GroupId());
}

void CLJoinCommand::Write(wire::ClJoinMessage& message)
{
    message.set_clid(IChampionsLeague::Get().LeagueId());
    message.set_nickname(nickName);
}

void CLGetLeaderboardCommand::Write(wire::ClGetLeaderboardMessage& message)
{
    message.set_groupid(IChampionsLeague::Get().GroupId());
}

bool CLSyncLevelCommand::ShouldPerformed()
{
    IChampionsLeague& league = IChampionsLeague::Get();
    // A feature that nobody provides answers with no league and synced levels, so nothing is sent
    // then.
    return league.IsInChampionsLeague() && !league.IsLevelsSynced();
}

void CLSyncLevelCommand::Write(wire::ClSyncLevelMessage& message)
{
    IChampionsLeague& league = IChampionsLeague::Get();
    // Kept for Succeeded. If 5 stars go out and there are 8 when the answer comes, LevelSynced
    // still gets 5.
    stage = league.LevelNo();
    stars = league.TotalStarCountSinceLevelSync();
    message.set_index(stage);
    message.set_levelid(league.Level());
    message.set_star(stars);
    message.set_clid(league.LeagueId());
}

bool CLSyncLevelCommand::Succeeded(const NoBody&)
{
    IChampionsLeague::Get().LevelSynced(stage, stars);
    return true;
}

void CLClaimCommand::Write(wire::ClClaimMessage& message)
{
    message.set_clid(IChampionsLeague::Get().LeagueId());
}

}  // namespace game
