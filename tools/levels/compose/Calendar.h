#pragma once
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/levelfile/LevelMetaData.h"
#include "game/levelfile/tiles/ItemType.h"

namespace compose {

/// What tells the tiles of a piece apart.
enum class Variants {
    Strengths,  ///< weakest first
    Looks,      ///< nothing that matters: they take turns
    Sides       ///< it looks to the right, or to the left
};

/// What a piece asks of its goal's number.
enum class Supply {
    Fixed,   ///< all that stand on the board
    Endless  ///< it sends out as many as one likes
};

/// A kind of piece: from which level on it may appear, and what levels are made of.
struct Piece {
    std::string_view Name;  ///< in motifs
    int FirstLevel;
    game::ItemType Type;
    /// The tokens of a level source. Those of a coloured piece stand colour by colour.
    std::vector<std::string_view> Tiles;
    std::string_view Goal = {};
    Variants By = Variants::Strengths;
    int Colors = 0;  ///< that it comes in, yellow first; 0 for none of its own
    /// What one of them adds to the goal, by strength; of an endless supply, the least that all of them are asked for.
    std::vector<int> Worth = {1};
    Supply HowMany = Supply::Fixed;
    /// Lies over another piece: its tile is a mark behind that one's.
    bool Covers = false;
    std::string_view Many = {};  ///< where it isn't the name with an 's'

    /// 0 is the weakest; the strongest for all that are higher.
    std::string_view Tile(int color, int variant) const;
    int Variety() const { return int(Tiles.size()) / (Colors > 0 ? Colors : 1); }
    /// In a sentence.
    std::string Plural() const;
    /// Never leaves the board, and nothing falls past it.
    bool StaysForGood() const { return HowMany == Supply::Endless; }
};

/// In the order in which they come into the game. No level shows a piece before its own.
std::span<const Piece> Calendar();
/// Also rockets and the like. Null for a name that no piece has.
const Piece* FindPiece(std::string_view name);
/// Null for cubes and special items.
const Piece* FindPiece(game::ItemType type);
/// Also those that other pieces hold, and that fall in.
std::set<const Piece*> PiecesIn(const game::LevelMetaData& level);
/// From which level on a level may contain it; 1 for cubes and specials.
int FirstLevelOf(game::ItemType type);

}  // namespace compose
