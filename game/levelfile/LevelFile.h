#pragma once

#include <string>
#include <string_view>

#include "game/levelfile/LevelDataMetaSerializer.h"
#include "game/levelfile/LevelMetaData.h"

namespace game {

constexpr int MaxBoardSize = 9;

/// Reads a whole level file and checks everything in it, so that what comes back can be played. Throws LevelError.
LevelMetaData ReadLevelFile(std::string_view bytes);

/// Throws LevelError at the first thing that the game could not play. What it merely does not know (tiles, goals,
/// conditions of a newer editor) passes: the board leaves it out.
void Validate(const LevelMetaData& level);

/// Hides the order of the packaged levels. Changing it renames them all.
constexpr std::string_view LevelSalt = "sugarplum";

/// The name of a level's packaged file, without folder: the MD5 digest of salt and number, and ".bin".
std::string LevelFileName(int levelNumber);

}  // namespace game
