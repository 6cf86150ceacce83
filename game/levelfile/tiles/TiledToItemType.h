#pragma once

#include <string>

#include "game/core/PerStart.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/levelfile/tiles/MatchType.h"
#include "game/levelfile/tiles/TiledEditorId.h"

namespace game {

/// What a tile of the level editor becomes on the board.
struct TiledToItemType {
    /// None for an empty cell, and for a tile that makes no item by itself (groups, walls): that one is also reported.
    static ItemType AsItemType(TiledEditorId tile);
    /// The same without a report: to ask what stands where.
    static ItemType MadeBy(TiledEditorId tile);
    /// The colour of a cube, None for every other kind.
    static MatchType AsMatchType(ItemType type);
    /// Of a tile whose kind comes in several colours, None for others.
    static MatchType ColorOf(TiledEditorId tile);
    /// Of a tile whose kind comes with more or fewer layers, 0 for others.
    static int LayersOf(TiledEditorId tile);

    /// Whether the tile has a name. Others may stand in a level file, but make nothing.
    static bool IsKnown(TiledEditorId tile);

    /// Takes the error line of AsItemType. The game sets it to its log.
    static inline Slot<void(const std::string& line)> Report;
};

}  // namespace game
