#include "game/shop/offers/rows/OfferEntry.h"

namespace game {

std::string OfferEntry::FormatCoins(int coins)
{
    std::string text = std::to_string(coins);
    for (int at = int(text.size()) - 3; at > 0; at -= 3)
        text.insert(at, "<size=80%> </size>");
    return text;
}

void OfferEntry::SetContent(std::string productId, int coins, const std::string& price, int order, Click click)
{
    BundleId = std::move(productId);
    Order = order;
    CoinsText->text = FormatCoins(coins);
    PriceText->text = price;
    Button->GetObject().SetName(BundleId);
    Button->OnClick = [id = BundleId, click = std::move(click)] { click(id); };
}

TextRenderer& AddPriceField(Screen& row, Vec2 place, Vec2 size, const std::string& colour)
{
    row.At(place.x, place.y).Picture("ui/button_" + colour, size);
    return row.At(place.x, place.y + 0.06f).Value("", "price", {size.x - 0.5f, size.y * 0.66f});
}

}  // namespace game
