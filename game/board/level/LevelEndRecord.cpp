/*
 * Gathers the report on a finished attempt from the level, the last level's state, the player and
 * the frame meter. It only reads, so it has to be called while the level and its LevelBuilder
 * still exist.
 */
#include "game/board/level/LevelEndRecord.h"

#include "engine/core/Clock.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/developer/FPSMeter.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LevelHelper.h"

namespace game {

LevelEndRecord LevelEndRecord::Of(const Level& level, int result)
{
    bool league = LevelBuilder::LastLevel.IsClLevel;
    LevelEndRecord record;
    record.UserId = UserIdHelper::Instance().UserId();
    // League stages share the field with normal levels: stage 3 is reported as -3.
    record.LevelNo = league ? -level.LevelNo : level.LevelNo;
    record.LevelName = level.Name;
    record.GameId = level.GameId;
    record.LevelMax = LevelHelper::Instance().GetHighestLevelUserWon() + 1;
    record.EgosShown = level.OffersShown();
    record.Result = result;
    record.Score = level.Score();
    record.MovesGiven = level.MovesGiven;
    // The finale counts leftover moves as made, so a win uses the number kept before it: 25
    // allowed and 6 left give 19.
    record.MovesMade = level.IsWon() ? level.MaximumMovesAllowed - level.MovesLeftBeforeWin() : level.MovesMade();
    // Fractions are cut off: 83.9 seconds become 83. Without a start time it stays 0.
    record.Duration = level.StartTime() > 0 ? int(Clock::RealTime() - level.StartTime()) : 0;
    if (FPSMeter* meter = LevelBuilder::Instance().FrameMeter.Get()) {
        record.MinimumFps = meter->MinimumFps();
        record.MaximumFps = meter->MaximumFps();
        record.AverageFps = meter->AverageFps();
        record.SlowSeconds = meter->SpikeCount();
    }
    record.Player = PlayerReport::Now();
    return record;
}

}  // namespace game
