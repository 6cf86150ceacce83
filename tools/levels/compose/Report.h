#pragma once
#include <map>

#include "game/levelfile/LevelMetaData.h"
#include "tools/levels/compose/Motif.h"

namespace compose {

/// Plays all levels in each style and prints a paragraph for each land: what it is made of, how often it is won, and
/// which levels deserve a look.
void PrintReport(const std::map<int, game::LevelMetaData>& levels, const std::vector<Motif>& motifs, int processes);

/// Levels whose pictures look the same but for a few cells, whichever pieces play them and wherever they lie, although
/// the second one's should still rest.
std::vector<std::pair<int, int>> FindTwins(const std::map<int, game::LevelMetaData>& levels,
                                           const std::vector<Motif>& motifs);

}  // namespace compose
