/*
 * Builds the large card of a bundle and fills it from the catalogue. Add creates all the parts
 * once, with placeholder pictures and empty texts, and keeps references to those that vary.
 * SetContent then writes them, and can do so again for another bundle because it also hides the
 * badge and slots that the new one doesn't use.
 */
#include "game/shop/offers/rows/BundleEntry.h"

#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/shell/effects/BrelmShine.h"
#include "game/shell/motion/Rotate.h"

namespace game {

namespace {

constexpr Vec2 CardSize{7.7f, 4.85f};
// The card's 4.85 and a gap of 0.2 to the next row.
constexpr float RowHeight = 5.05f;

/// The words on the sticker; none for a bundle without one.
const char* TermOf(BundlePackage::Badge badge)
{
    switch (badge) {
        case BundlePackage::Badge::Sale:
            return "Badge_Sale";
        case BundlePackage::Badge::MostPopular:
            return "Badge_MostPopular";
        case BundlePackage::Badge::Best:
            return "Badge_Best";
        case BundlePackage::Badge::None:
            break;
    }
    return nullptr;
}

}  // namespace

BundleEntry& BundleEntry::Add(Screen& list)
{
    Screen row = list.At(0, 0).Group({}, "BundleEntry");
    auto& entry = row.GetObject().Add<BundleEntry>();
    entry.Height = RowHeight;
    // Lowered by half its height, so that the card's upper edge lies at the row's place.
    // Everything put on the card below is measured from the card's centre.
    auto& button = row.At(0, -CardSize.y / 2).PictureButton("shop/card_1", {}, CardSize);
    entry.Button = button;
    entry.Card = button.GetObject().Get<SpriteRenderer>();

    Screen card = row.On(button.GetObject());
    auto& title = card.At(-0.95f, 1.83f).Value("", "title", {5, 0.75f});
    title.align = Align::Left;
    entry.TitleText = title;

    card.At(-3.05f, 0.93f).Picture("ui/icon_coin", {0.95f, 0.95f});
    auto& coins = card.At(-1.15f, 0.95f).Value("", "offerCoins", {2.7f, 1});
    coins.align = Align::Left;
    entry.CoinsText = coins;
    // Two columns, filled from left to right: i % 2 picks the column and the whole-number i / 2
    // the line. Slot 0 is at (-2.72, 0.12), slot 1 at (-0.88, 0.12) and slot 7 at (-0.88, -1.68).
    for (int i = 0; i < int(entry.BoosterItems.size()); ++i)
        entry.BoosterItems[i] =
            BundleBoosterItem::Add(card, {-2.72f + 1.84f * float(i % 2), 0.12f - 0.6f * float(i / 2)});

    auto& light = card.At(1.95f, 0.2f).Picture("effects/light_burst", {4, 4});
    light.color = White.WithAlpha(0.75f);
    light.GetObject().Add<Rotate>().speed = 0.15f;
    entry.CoinsSpriteRenderer = card.At(1.95f, 0.22f).Picture("shop/bundle_1", {3.5f, 3.15f});
    entry.PriceText = AddPriceField(card, {1.95f, -1.66f}, {3.3f, 1.2f});

    Screen badge = card.At(3.2f, 1.9f).Group({}, "Badge");
    badge.At(0, 0).Picture("shop/sticker", {1.7f, 1.7f}).GetObject().Add<BrelmShine>();
    badge.GetObject().SetLocalRotation(-12);
    entry.Badge = badge.GetObject();
    entry.BadgeText = badge.At(0, 0.02f).Value("", "sticker", {1.15f, 0.95f}, 2);
    return entry;
}

void BundleEntry::SetContent(const BundlePackage& bundle, const std::string& price, Click click)
{
    OfferEntry::SetContent(bundle.BundleId, bundle.Coins, price, bundle.Order, std::move(click));
    // The order picks title, card and picture together: order 3 uses Bundle_3, shop/card_3 and
    // shop/bundle_3. A new bundle needs all three under its number.
    std::string number = std::to_string(bundle.Order);
    TitleText->text = Texts::Get("Bundle_" + number);
    Card->sprite = Sprites::Get("shop/card_" + number);
    CoinsSpriteRenderer->sprite = Sprites::Get("shop/bundle_" + number);

    const char* badge = TermOf(bundle.CurrentBadge);
    // A null term means no sticker; the old words may stay, as they are hidden with it.
    Badge->SetActive(badge);
    if (badge) BadgeText->text = Texts::Get(badge);

    const std::vector<InventoryItemType>& contents = bundle.Contents();
    // All boosters of a bundle share one count. Contents beyond the eighth have no slot and are
    // left out.
    for (std::size_t i = 0; i < BoosterItems.size(); ++i)
        if (i < contents.size())
            BoosterItems[i]->SetContent(contents[i], bundle.BoosterCount, bundle.UnlimitedLivesDuration);
        else
            BoosterItems[i]->Hide();
}

}  // namespace game
