#include "game/shell/images/SharedImageLibrary.h"

#include <algorithm>
#include <stdexcept>

#include "game/core/logging/LogManager.h"

namespace game {

namespace {

using Library = SharedImageLibrary;

struct GoalImage {
    ItemType type;
    SharedImage image;
    float scale = 1;
};
constexpr GoalImage GoalImages[] = {
    {ItemType::ColoredBalloon, Library::ColoredBalloonGoal, 1.15f},
    {ItemType::Duck, Library::DuckGoal},
    {ItemType::Balloon, Library::Balloon},
    {ItemType::Pinata, Library::Pinata},
    {ItemType::LightBulb, Library::LightBulb},
    {ItemType::Crate, Library::Crate},
    {ItemType::ColoredCrate, Library::ColoredCrateGoal},
    {ItemType::Bubble, Library::BubbleGoal},
    {ItemType::GiantDuck, Library::GiantDuck, 0.66f},
    {ItemType::EasterEgg, Library::EasterEggGoal, 1.15f},
    {ItemType::Carrot, Library::Carrot},
    {ItemType::Jelly, Library::Jelly},
    {ItemType::CanToss, Library::Can},
    {ItemType::Cage, Library::Frame},
    {ItemType::GiantPinata, Library::GiantPinata},
    {ItemType::Oyster, Library::OysterGoal},
    {ItemType::Soda, Library::Soda},
    {ItemType::ColoredSoda, Library::Soda},
    {ItemType::WaterMelon, Library::WaterMelon},
    {ItemType::MetalCrate, Library::MetalCrate},
    {ItemType::Honey, Library::HoneyGoal},
    {ItemType::Diamond, Library::Diamond, 1.5f},
    {ItemType::Billboard, Library::BillboardGoal, 1.25f},
    {ItemType::Soap, Library::SoapItem},
    {ItemType::Mole, Library::MoleGoal},
    {ItemType::Penguin, Library::PenguinGoal},
    {ItemType::Bird, Library::BirdSprite},
    {ItemType::Potion, Library::PotionGoal},
    {ItemType::Stone, Library::StoneGoal},
    {ItemType::Ufo, Library::UfoGoal, 1.1f},
    {ItemType::Hanoi, Library::HanoiGoal},
    {ItemType::Gift, Library::GiftGoal},
    {ItemType::Coconut, Library::CoconutGoal},
    {ItemType::Ivy, Library::IvyGoal},
    {ItemType::Vase, Library::VaseGoal},
};

struct InventoryImage {
    InventoryItemType type;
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
    std::string name(pattern);
    return name.replace(name.find('*'), 1, members[std::size_t(index)]);
}

SpriteRef SharedImageLibrary::GetMedalSprite(int index)
{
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

SpriteRef SharedImageLibrary::GetGoalSpriteByItemType(ItemType type)
{
    if (IsCube(type)) return CubeGoals[int(type) - int(ItemType::SolidColor1)];
    if (auto* found = Find<GoalImage>(GoalImages, type)) return found->image;
    LogManager::Error(LogTags::ImageLibrary, "GetSpriteByItemType > ItemType:{0} cannot be found!", NameOf(type));
    return nullptr;
}

float SharedImageLibrary::GoalImageScale(ItemType type)
{
    auto* found = Find<GoalImage>(GoalImages, type);
    return found ? found->scale : 1;
}

}  // namespace game
