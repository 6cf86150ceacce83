/*
 * Fills the league's requests from `ChampionsLeagueHelper` at the time they are written, not when
 * the commands are created. Status replies go back to `StatusReceived`, and a confirmed stage goes
 * to `LevelSynced`.
 */
#include "game/events/league/LeagueCommands.h"

#include "game/core/player/LevelHelper.h"
#include "game/events/league/ChampionsLeagueHelper.h"

namespace game {

void CLGetStatusCommand::AddTo(Batch& batch, bool onTime)
{
    batch.Add(CLGetStatusCommand(),
              [onTime](auto& status) { ChampionsLeagueHelper::Instance().StatusReceived(status, onTime); });
}

void CLGetStatusCommand::Write(wire::ClStatusMessage& message)
{
    ChampionsLeagueHelper& league = ChampionsLeagueHelper::Instance();
    message.set_maxlevel(LevelHelper::Instance().GetHighestLevelUserWon());
    // The last group stays stored after a league has ended, so it is sent only while the player is
    // in one.
    if (league.IsInChampionsLeague()) message.set_groupid(league.GroupId());
}

void CLJoinCommand::Write(wire::ClJoinMessage& message)
{
    message.set_clid(ChampionsLeagueHelper::Instance().LeagueId());
    message.set_nickname(nickName);
}

void CLGetLeaderboardCommand::Write(wire::ClGetLeaderboardMessage& message)
{
    message.set_groupid(ChampionsLeagueHelper::Instance().GroupId());
}

void CLSyncLevelCommand::Write(wire::ClSyncLevelMessage& message)
{
    ChampionsLeagueHelper& league = ChampionsLeagueHelper::Instance();
    // Stage and stars are kept in the command, because the player can win more before the answer
    // comes. `Succeeded` then confirms exactly what was sent, not the progress at that moment.
    stage = league.LevelNo();
    stars = league.TotalStarCountSinceLevelSync();
    message.set_index(stage);
    message.set_levelid(league.Level());
    message.set_star(stars);
    message.set_clid(league.LeagueId());
}

bool CLSyncLevelCommand::Succeeded(const NoBody&)
{
    ChampionsLeagueHelper::Instance().LevelSynced(stage, stars);
    return true;
}

void CLClaimCommand::Write(wire::ClClaimMessage& message)
{
    message.set_clid(ChampionsLeagueHelper::Instance().LeagueId());
}

}  // namespace game
