/*
 * Gives the extra cells of large pieces as offsets from their own cell, and an empty span for
 * other kinds.
 */
#include "game/levelfile/tiles/Footprint.h"

namespace game {

std::span<const CellOffset> OtherCellsOf(ItemType type, Direction direction)
{
    // Static, because the returned span only points at these arrays and must outlive the call.
    static constexpr CellOffset Square[] = {{0, 1}, {1, 1}, {1, 0}}, Above[] = {{0, 1}}, Beside[] = {{1, 0}};
    switch (type) {
        case ItemType::GiantDuck:
        case ItemType::GiantPinata:
        case ItemType::CanToss:
        case ItemType::Soda:
        case ItemType::ColoredSoda:
            return Square;
        case ItemType::Blaster:
            if (direction == Direction::Left || direction == Direction::Right) return Beside;
            return Above;
        default:
            return {};
    }
}

}  // namespace game
