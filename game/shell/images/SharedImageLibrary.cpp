/*
 * Resolves shared pictures by name at the moment of use, from constant tables and from one that is
 * filled while the game runs. Inventory lookups search a fixed list, cube goals are indexed by
 * colour, and other goals come from what SetGoalImage stored, so that call has to precede the
 * lookup. Families build each name by putting a member into a pattern.
 */
#include "game/shell/images/SharedImageLibrary.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "game/core/PerStart.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

using Library = SharedImageLibrary;

struct GoalImage {
    // Only a view is kept, so the characters given to SetGoalImage must outlive the entry.
    std::string_view picture;
    float scale = 1;
};
PerStart<std::array<GoalImage, ItemTypeCount>> goalImages;

struct InventoryImage {
    InventoryItemType type;
    // Every row needs an icon; a glow of {} has a null name and means that there is none.
    SharedImage icon, glow;
};
constexpr InventoryImage InventoryImages[] = {
    {InventoryItemType::Coins, Library::Coin, Library::CoinGlow},
    {InventoryItemType::Hammer, Library::Hammer, Library::HammerGlow},
    {InventoryItemType::Anvil, Library::Anvil, Library::AnvilGlow},
    {InventoryItemType::BoxingGlove, Library::BoxingGlove, Library::BoxingGloveGlow},
    {InventoryItemType::Rocket, Library::Rocket, Library::RocketGlow},
    {InventoryItemType::Bomb, Library::Bomb, Library::BombGlow},
    {InventoryItemType::DiscoBall, Library::DiscoBallUi, Library::DiscoBallUiGlow},
    {InventoryItemType::Dice, Library::Shuffle, Library::ShuffleGlow},
    {InventoryItemType::Life, Library::Life, Library::LifeGlow},
    {InventoryItemType::UnlimitedLife, Library::Life, {}},
};

template <class Row, class Type>
const Row* Find(std::span<const Row> table, Type type)
{
    auto found = std::ranges::find(table, type, &Row::type);
    return found == table.end() ? nullptr : &*found;
}

}  // namespace

std::string SharedImages::NameOf(int index) const
{
    if (index < 0 || index >= size()) throw std::out_of_range("no such picture of " + std::string(pattern));
    // For ui/medal_* and index 0 the star gives way to the member 1, which makes ui/medal_1. The
    // pattern must contain a star.
    std::string name(pattern);
    return name.replace(name.find('*'), 1, members[std::size_t(index)]);
}

SpriteRef SharedImageLibrary::GetMedalSprite(int index)
{
    // With three medals, index 5 becomes 2; a negative index is not raised and throws in NameOf.
    return MedalImages[std::min(index, MedalImages.size() - 1)];
}

SpriteRef SharedImageLibrary::GetSpriteByInventoryType(InventoryItemType type)
{
    auto* found = Find<InventoryImage>(InventoryImages, type);
    return found ? *found->icon : nullptr;
}

SpriteRef SharedImageLibrary::GetGlowSpriteByItemType(InventoryItemType type)
{
    auto* found = Find<InventoryImage>(InventoryImages, type);
    return found && found->glow.name ? *found->glow : nullptr;
}

void SharedImageLibrary::SetGoalImage(ItemType type, std::string_view picture, float scale)
{
    goalImages[std::size_t(type)] = {picture, scale};
}

SpriteRef SharedImageLibrary::GetGoalSpriteByItemType(ItemType type)
{
    // The cube types must follow each other in the order of Colours: SolidColor1 gives index 0,
    // yellow.
    if (IsCube(type)) return CubeGoals[int(type) - int(ItemType::SolidColor1)];
    if (std::string_view picture = goalImages[std::size_t(type)].picture; !picture.empty())
        return Sprites::Get(picture);
    LogManager::Error(LogTags::ImageLibrary, "GetSpriteByItemType > ItemType:{0} cannot be found!", NameOf(type));
    return nullptr;
}

float SharedImageLibrary::GoalImageScale(ItemType type)
{
    // Stays 1 for a type that was never given to SetGoalImage.
    return goalImages[std::size_t(type)].scale;
}

}  // namespace game
