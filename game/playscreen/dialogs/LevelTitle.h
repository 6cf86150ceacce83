#pragma once
#include <string>

#include "engine/files/Texts.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/outward/PlayerLink.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

/// "Level 12".
inline std::string TitleOfLevel(int levelNo)
{
    int shown = LevelLoaderController::FakeLevelNo;
    return Texts::Get("LevelNumber", {std::to_string(shown >= 0 ? shown : levelNo)});
}

/// "Stage 3", of the champions league.
inline std::string TitleOfStage(int stage)
{
    return Texts::Get("StageNumber", {std::to_string(stage)});
}

/// Of the level that was played last. A won stage has made place for the next one.
inline std::string TitleAfterLevel(int levelNo, bool isWon)
{
    if (!LevelBuilder::LastLevel.IsClLevel) return TitleOfLevel(levelNo);
    return TitleOfStage(PlayerLink::championsLeague().Stage - (isWon ? 1 : 0));
}

}  // namespace game
