#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/levelfile/tiles/ItemType.h"

namespace compose {

/// How a piece comes onto the board.
enum class Place {
    Pattern,   ///< on every cell of the level's pattern
    Some,      ///< on a few cells of the pattern
    Edge,      ///< a few at the sides, for what stays for good
    Top,       ///< a few in the highest row, to be brought down
    Low,       ///< a few in the second row, from where it wants to rise
    Square,    ///< pieces of two by two cells
    Rows,      ///< whole rows of tiles that belong together
    Cover,     ///< over what stands on the cells of the pattern
    Blaster,   ///< two cells, and a direction
    Wall,      ///< a rectangle that opens when it has collected enough
    FromAbove  ///< falls in with the cubes
};

/// What a piece asks of its goal's number.
enum class Supply {
    Fixed,    ///< what stands on the board
    Growing,  ///< that, and what it spreads to: the level counts it by itself
    Endless   ///< as many as one likes
};

/// A kind of piece: from which level on it may appear, and how levels use it.
struct Piece {
    std::string_view Name;
    int FirstLevel;
    game::ItemType Type;
    Place Where;
    /// The tokens of a level source, weakest first or one for each colour; `Colored` says which.
    std::vector<std::string_view> Tiles;
    std::string_view Goal = {};
    Supply HowMany = Supply::Fixed;
    bool Colored = false;
};

/// In the order in which they come into the game. No level shows a piece before its own.
std::span<const Piece> Calendar();
/// From which level on a level may contain it; 1 for cubes and specials.
int FirstLevelOf(game::ItemType type);

}  // namespace compose
