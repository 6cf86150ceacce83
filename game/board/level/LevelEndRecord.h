#pragma once
#include <cstdint>
#include <string>

#include "game/core/player/PlayerReport.h"

namespace game {

class Level;

/// What is reported about an attempt when it is over.
struct LevelEndRecord {
    std::int64_t UserId = 0;
    int LevelNo = 0;  ///< negative for a stage of the champions league
    std::string LevelName, GameId;
    int LevelMax = 0;
    int EgosShown = 0;
    int Result = 0;  ///< stars; 0 for lost, -1 for quit
    int Score = 0;
    int MovesGiven = 0, MovesMade = 0;
    int Duration = 0;  ///< whole seconds since the first move
    float MinimumFps = 0, MaximumFps = 0, AverageFps = 0;
    int SlowSeconds = 0;
    PlayerReport Player;  ///< what the player owned then

    static constexpr int Lost = 0, Quit = -1;
    static LevelEndRecord Of(const Level& level, int result);
};

}  // namespace game
