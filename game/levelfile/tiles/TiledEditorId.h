#pragma once

#include <cstdint>
#include <string>

namespace game {

/// The number that a tile has in the level editor and in level files. Tiles.inc lists them.
enum class TiledEditorId : std::int32_t {
#define TILE(name, number, ...) name = number,
#include "game/levelfile/tiles/Tiles.inc"
#undef TILE
    CrateLayer3 = 68,  ///< a crate of four layers when the factory is asked for a crate
};

/// The tile's name, or its number when it has none.
std::string NameOf(TiledEditorId tile);

}  // namespace game
