#pragma once
#include "engine/tween/Tween.h"
#include "game/core/Hold.h"

namespace game {

class Cell;
class Item;

/// Flies an item into the cell where a special item or a combination forms. The board waits meanwhile.
class MoveToSpecialItemAnimation {
public:
    static constexpr float MoveDuration = 0.3f;

    Tween MoveTo(Item& master, Cell& target);
    /// When the item leaves the board, whatever the reason.
    void ResetMe();

private:
    Hold mechanic, falls;
};

}  // namespace game
