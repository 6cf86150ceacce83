#pragma once

#include <string>

#include "game/levelfile/ItemType.h"
#include "game/levelfile/MatchType.h"
#include "game/levelfile/TiledEditorId.h"

namespace game {

/// What a tile of the level editor becomes on the board.
struct TiledToItemType {
    /// None for an empty cell, and for a tile that makes no item by itself (groups, walls): that one is also reported.
    static ItemType AsItemType(TiledEditorId tile);
    /// The colour of a cube, None for every other kind.
    static MatchType AsMatchType(ItemType type);

    /// Whether the tile has a name. Others may stand in a level file, but make nothing.
    static bool IsKnown(TiledEditorId tile);

    /// Takes the error line of AsItemType. The game sets it to its log.
    static inline void (*Report)(const std::string& line) = nullptr;
};

}  // namespace game
