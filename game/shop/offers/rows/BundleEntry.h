/*
 * Holds the parts of a bundle card that change with its content: Add creates and links them, and
 * SetContent relies on those links, so a card must come from Add.
 */
#pragma once
#include <array>

#include "game/shop/catalogue/SalesData.h"
#include "game/shop/offers/rows/BundleBoosterItem.h"
#include "game/shop/offers/rows/OfferEntry.h"

namespace game {

/// Coins together with boosters, on a large card.
class BundleEntry : public OfferEntry {
public:
    static BundleEntry& Add(Screen& list);
    void SetContent(const BundlePackage& bundle, const std::string& price, Click click);

    Ref<TextRenderer> TitleText, BadgeText;
    std::array<Ref<BundleBoosterItem>, 8> BoosterItems;
    Ref<SpriteRenderer> Card, CoinsSpriteRenderer;
    Ref<Object> Badge;
};

}  // namespace game
