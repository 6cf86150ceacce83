/*
 * Builds a small plate with an icon and a number, and fills it for either a counted item or
 * unlimited lives.
 */
#include "game/shop/offers/rows/BundleBoosterItem.h"

#include "engine/files/Texts.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

BundleBoosterItem& BundleBoosterItem::Add(Screen& row, Vec2 place)
{
    Screen slot = row.At(place.x, place.y).Group({}, "BoosterItem");
    auto& item = slot.GetObject().Add<BundleBoosterItem>();
    slot.At(0, 0).Picture("shop/plate", Size).color = Color::Rgb(0x1B2A5C).WithAlpha(0.55f);
    item.CurrentSpriteRenderer = slot.At(-0.46f, 0).Picture("boosters/rocket_icon", {0.66f, 0.66f});
    item.CountText = slot.At(0.34f, 0.01f).Value("", "offerCount", {0.95f, 0.55f});
    return item;
}

void BundleBoosterItem::SetContent(InventoryItemType type, int count, int hours)
{
    bool isLives = type == InventoryItemType::UnlimitedLife;
    CurrentSpriteRenderer->sprite =
        isLives ? Sprites::Get("ui/icon_heart_infinite") : SharedImageLibrary::GetSpriteByInventoryType(type);
    // The unit is set smaller than the number: a count of 3 reads x3 with a small x, while 2 hours
    // read 2 followed by the small hours text.
    CountText->text = isLives ? std::to_string(hours) + "<size=75%>" + Texts::Get("hoursStr") + "</size>"
                              : "<size=75%>x</size>" + std::to_string(count);
    // Undoes an earlier Hide, so a slot can be used again for other content.
    GetObject().SetActive(true);
}

}  // namespace game
