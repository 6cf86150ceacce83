/*
 * Gives the text term of a booster, which is not always the member's name: Dice is "Shuffle".
 */
#include "game/core/player/InventoryItemType.h"

namespace game {

std::string TermOf(InventoryItemType booster)
{
    switch (booster) {
        case InventoryItemType::Hammer:
            return "Hammer";
        case InventoryItemType::Anvil:
            return "Anvil";
        case InventoryItemType::BoxingGlove:
            return "BoxingGlove";
        case InventoryItemType::Rocket:
            return "Rocket";
        case InventoryItemType::Bomb:
            return "Bomb";
        case InventoryItemType::DiscoBall:
            return "DiscoBall";
        case InventoryItemType::Dice:
            return "Shuffle";
        // PaintBrush has no case of its own, so types that are no boosters, such as Coins, get its
        // term too.
        default:
            return "PaintBrush";
    }
}

}  // namespace game
