#pragma once
#include "game/board/look/Sorting.h"
#include "game/core/Hold.h"

namespace game {

class Cell;
class Item;

/// Flies an item to its new cell when the board is shuffled. The board waits meanwhile.
class ShuffleAnimation : public Component {
public:
    /// `landed` is the item's drawing order from the middle of its way on.
    void ShuffleWith(Item& item, Cell& target, Sorting landed);

private:
    Hold mechanic, falls;
};

}  // namespace game
