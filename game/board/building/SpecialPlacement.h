#pragma once
#include <vector>

#include "game/board/level/Level.h"
#include "game/core/PerStart.h"

namespace game {

/// Puts special items onto the board before play goes on: those chosen before the level, those of an event, and those
/// of an accepted offer.
class SpecialPlacement {
public:
    /// Chosen and paid for before the level; taken once.
    static inline PerStart<std::vector<ItemType>> PreLevelItems;
    /// Came with an offer of extra moves; taken once.
    static inline PerStart<std::vector<ItemType>> EgoItems;

    /// `spared`: cells that are taken only when there is no other.
    static void PopulateSelectedPreLevelItems(Level& level, const std::vector<Cell*>& spared, bool isTutorial);
    static void PopulateEgoItems(Level& level);

private:
    static void Place(Level& level, const std::vector<ItemType>& paid, std::vector<ItemType> items,
                      const std::vector<Cell*>& spared, bool isTutorial);
};

}  // namespace game
