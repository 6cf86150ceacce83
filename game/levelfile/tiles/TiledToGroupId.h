#pragma once

#include <string_view>

#include "game/levelfile/tiles/GroupId.h"
#include "game/levelfile/tiles/TiledEditorId.h"

namespace game {

/// Finds the spawn group that a tile or a name stands for.
struct TiledToGroupId {
    /// Group1 to Group10 for their tiles, None for every other tile.
    static GroupId AsGroupId(TiledEditorId tile);
    /// From "group1" to "group11", None for any other number. Throws std::invalid_argument when there is no number.
    static GroupId AsGroupId(std::string_view name);
};

}  // namespace game
