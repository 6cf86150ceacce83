#pragma once
#include "game/map/Episodes.h"

namespace compose {

/// The levels of a land. Those after the last episode are grouped as if more of them followed.
game::LevelRange LandOf(int number);

/// How hard a level is meant to be: the share of games that a careless player wins. Each land begins easily and
/// rises, with a breath after every hard level, to its hardest one and a highlight; over the whole game it falls
/// slowly.
double WantedWins(int number);

}  // namespace compose
