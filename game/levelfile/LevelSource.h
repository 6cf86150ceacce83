#pragma once

#include <string_view>

#include "game/levelfile/LevelDataMetaSerializer.h"
#include "game/levelfile/LevelMetaData.h"

namespace game {

/// Reads a level as people write it. One statement a line, '#' starts a comment:
///
///     name   First steps
///     moves  20
///     goal   yellowcubegoal 12                         up to four, see GoalKind
///     stars  1000 2500 4000
///     potions 0 1                                      optional: MatchTypes
///     group  1 ratio=100 turn=0 interval=0 drop=1 columns=0,1 barrel=b:1,r:3 : 1*30 2*30 41*1
///       when countofduck < 3                           a condition of the group above
///     refill                                           optional: rows above the board, the top row first
///       1 2 3 .
///     board                                            the top row first
///       1 1 2 .
///       1+ 65 3^68 81{direction=2}
///
/// The options of a group may be left out: they are then as shown, for all columns and with the usual barrels.
/// A cell is a tile's number (Tiles.inc) or '.' for a hole, then '+' for a bubble, '^' and the tile that lies on the
/// cell itself, and {key=value,...} for properties. Items of a group take properties and '*' with their weight.
///
/// Stricter than ReadLevelFile: whatever the game would leave out is an error here. Throws LevelError, which begins
/// with "fileName:line: ".
LevelMetaData ParseLevelSource(std::string_view text, std::string_view fileName);

}  // namespace game
