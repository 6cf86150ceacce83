#pragma once
#include <string>

#include "engine/files/Texts.h"
#include "game/board/level/LevelBuilder.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

/// "Level 12"; "Stage 3" after a level of the champions league.
inline std::string TitleOfLevel(int levelNo, bool isStage = LevelBuilder::LastLevel.IsClLevel)
{
    if (isStage) return Texts::Get("Stage") + std::to_string(levelNo);
    int shown = LevelLoaderController::FakeLevelNo;
    return Texts::Get("Level") + std::to_string(shown >= 0 ? shown : levelNo);
}

}  // namespace game
