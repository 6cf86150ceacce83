/*
 * Turns an offer of extra moves or an inventory item into the text that names a shop visit in the
 * statistics. Both functions only look the text up; neither touches TriggerReason, which the
 * caller sets.
 */
#include "game/shop/catalogue/ShopVisit.h"

#include <algorithm>

#include "game/core/logging/LogManager.h"

namespace game {

std::string ShopVisit::EgoIdToTriggerReason(int offer)
{
    static constexpr const char* Reasons[] = {EGO_1, EGO_2, EGO_3, EGO_4, EGO_5};
    // Offers 1 to 5 use entries 0 to 4, and later ones share the last: offer 7 gives min(7, 5) - 1
    // = 4, "EGO-5".
    return offer < 1 ? "" : Reasons[std::min(offer, 5) - 1];
}

std::string ShopVisit::InventoryItemTypeToTriggerReason(InventoryItemType type)
{
    switch (type) {
        case InventoryItemType::Hammer:
            return HAMMER;
        case InventoryItemType::Anvil:
            return ANVIL;
        case InventoryItemType::BoxingGlove:
            return BOXING_GLOVE;
        case InventoryItemType::Rocket:
            return ROCKET;
        case InventoryItemType::Bomb:
            return BOMB;
        case InventoryItemType::DiscoBall:
            return DISCO;
        case InventoryItemType::Dice:
            return DICE;
        case InventoryItemType::PaintBrush:
            return PAINT_BRUSH;
        case InventoryItemType::Life:
            return LIFE;
        case InventoryItemType::UnlimitedLife:
            return UNLIMITED_LIVES;
        // Listed apart from the default so that it gives an empty reason without logging a
        // warning.
        case InventoryItemType::Extra5Moves:
            return "";
        default:
            LogManager::Warning(LogTags::BuyCoinsDialog, "Cannot convert to Trigger reason from InventoryItemType:{0}",
                                type);
            return "";
    }
}

}  // namespace game
