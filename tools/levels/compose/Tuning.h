#pragma once
#include "tools/levels/compose/Draft.h"
#include "tools/playtest/AutoPlayer.h"

namespace compose {

/// How hard a level is meant to be: the share of games that a player who looks at the goals wins.
double WantedWins(int number);

/// Finds the counts of the goals, the moves and the stars by playing. False for a layout that is no good: it can't be
/// won, it begins with a present, or luck decides.
bool Tune(Draft& level, int number, playtest::AutoPlayer& player);

}  // namespace compose
