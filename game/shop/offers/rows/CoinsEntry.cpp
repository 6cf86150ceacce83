/*
 * Builds the flat row for a coin pack, either with a price or, as a variant of the same row, with
 * a video icon beside the text. SetContent leaves the common parts to OfferEntry and adds the
 * picture.
 */
#include "game/shop/offers/rows/CoinsEntry.h"

#include <algorithm>

namespace game {

namespace {

constexpr Vec2 Plate{7.7f, 1.26f}, PriceSize{2.6f, 0.98f};
// The row is the plate's 1.26 plus a gap of 0.09.
constexpr float LowRowHeight = 1.35f, PriceX = 2.35f;
constexpr int Heaps = 6;

}  // namespace

CoinsEntry& CoinsEntry::Add(Screen& list, const char* plate, const char* colour)
{
    Screen row = list.At(0, 0).Group({}, "CoinsEntry");
    auto& entry = row.GetObject().Add<CoinsEntry>();
    entry.Height = LowRowHeight;
    auto& button = row.At(0, -Plate.y / 2).PictureButton(plate, {}, Plate);
    entry.Button = button;
    Screen face = row.On(button.GetObject());
    entry.Picture = face.At(-2.8f, 0.06f).Picture("shop/coins_1", {1.5f, 1.15f});
    auto& coins = face.At(-0.55f, 0.04f).Value("", "offerCoins", {2.6f, 0.9f});
    coins.align = Align::Left;
    entry.CoinsText = coins;
    entry.PriceText = AddPriceField(face, {PriceX, 0.02f}, PriceSize, colour);
    return entry;
}

CoinsEntry& CoinsEntry::Add(Screen& list)
{
    return Add(list, "ui/row", "green");
}

CoinsEntry& CoinsEntry::AddFree(Screen& list)
{
    CoinsEntry& entry = Add(list, "ui/row_own", "purple");
    Screen face = list.On(entry.Button->GetObject());
    face.At(PriceX - 0.78f, 0.08f).Picture("ui/icon_video", {0.72f, 0.72f});
    // Makes room for the icon, which ends at x 1.93. The text box, now 1.55 wide around 2.73,
    // starts at about 1.96 and still ends within the price field's edge at 3.65.
    entry.PriceText->GetObject().SetLocalPosition({PriceX + 0.38f, 0.08f});
    entry.PriceText->box.x = 1.55f;
    return entry;
}

void CoinsEntry::SetContent(std::string id, int coins, const std::string& price, int order, Click click)
{
    OfferEntry::SetContent(std::move(id), coins, price, order, std::move(click));
    // Ranks above the last picture share it, so 9 shows coins_6. Unlike in the thanks dialog, 0 is
    // let through and has its own picture, coins_0.
    Picture->sprite = Sprites::Get("shop/coins_" + std::to_string(std::clamp(order, 0, Heaps)));
}

}  // namespace game
