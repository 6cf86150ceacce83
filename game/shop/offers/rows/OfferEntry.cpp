/*
 * Fills what all shop rows have in common and draws their price field.
 */
#include "game/shop/offers/rows/OfferEntry.h"

#include "game/shell/texts/StringFormatUtils.h"

namespace game {

void OfferEntry::SetContent(std::string productId, int coins, const std::string& price, int order, Click click)
{
    BundleId = std::move(productId);
    Order = order;
    CoinsText->text = StringFormatUtils::FormatCoins(coins);
    PriceText->text = price;
    Button->GetObject().SetName(BundleId);
    // The handler keeps its own copy of the id and replaces the previous one, so a refilled row
    // reports only its new product.
    Button->OnClick = [id = BundleId, click = std::move(click)] { click(id); };
}

TextRenderer& AddPriceField(Screen& row, Vec2 place, Vec2 size, const std::string& colour)
{
    row.At(place.x, place.y).Picture("ui/button_" + colour, size);
    return row.At(place.x, place.y + 0.06f).Value("", "price", {size.x - 0.5f, size.y * 0.66f});
}

}  // namespace game
