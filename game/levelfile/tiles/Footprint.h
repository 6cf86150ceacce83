#pragma once

#include <span>

#include "game/levelfile/tiles/Direction.h"
#include "game/levelfile/tiles/ItemType.h"

namespace game {

struct CellOffset {
    int X, Y;
};

/// The cells that a piece larger than one covers besides its own, which is the lowest on the left.
std::span<const CellOffset> OtherCellsOf(ItemType type, Direction direction = Direction::None);

}  // namespace game
