#pragma once
#include <map>

#include "game/levelfile/LevelMetaData.h"

namespace compose {

/// Plays all levels in each style and prints a paragraph for each land: what it is made of, how often it is won, and
/// which levels deserve a look.
void PrintReport(const std::map<int, game::LevelMetaData>& levels, int processes);

/// Levels no further apart than `Schedule::Apart` that look the same but for a few cells.
std::vector<std::pair<int, int>> FindTwins(const std::map<int, game::LevelMetaData>& levels);

}  // namespace compose
