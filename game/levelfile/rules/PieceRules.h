#pragma once

#include "game/levelfile/LevelMetaData.h"

namespace game {

/// Large pieces need all their cells for themselves, and what collects cubes has to know how many.
/// Throws std::invalid_argument.
void ValidatePieces(const LevelMetaData& level);

}  // namespace game
