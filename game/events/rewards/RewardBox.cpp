/*
 * Shows one reward as a picture with its amount below. Show can be called again with another
 * reward and sets everything anew.
 */
#include "game/events/rewards/RewardBox.h"

#include "engine/files/Texts.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/texts/StringFormatUtils.h"

namespace game {

RewardBox& RewardBox::AddTo(Screen& screen, float size)
{
    // Everything scales with the size: at 1.2 the amount sits 0.456 below the centre.
    Screen parts = screen.Group({size, size}, "Reward");
    auto& box = parts.GetObject().Add<RewardBox>();
    box.Picture = parts.At(0, 0.08f * size).Picture("ui/icon_gift", {size, size});
    box.Amount = parts.At(0, -0.38f * size).Value("", "number", {1.1f * size, 0.42f * size});
    return box;
}

void RewardBox::Show(const Reward& reward, bool isGrouped)
{
    // Hides the whole box for an empty reward and brings it back for the next one.
    GetObject().SetActive(reward.Type != InventoryItemType::None);
    Picture->sprite = SharedImageLibrary::GetSpriteByInventoryType(reward.Type);
    const bool areCoins = reward.Type == InventoryItemType::Coins;
    // Grouping matters only to coins: 1500 of them are written with a blank or as "1500", while 3
    // hammers are "x3" either way.
    Amount->text = areCoins && isGrouped ? StringFormatUtils::FormatCoins(reward.Amount) : AmountOf(reward);
}

std::string RewardBox::AmountOf(const Reward& reward)
{
    std::string amount = std::to_string(reward.Amount);
    switch (reward.Type) {
        case InventoryItemType::None:
            return "";
        case InventoryItemType::Coins:
            return amount;
        case InventoryItemType::Life:
            return Texts::Get("Full");
        default:
            return "x" + amount;
    }
}

}  // namespace game
