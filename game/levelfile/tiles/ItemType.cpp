#include "game/levelfile/tiles/ItemType.h"

#include <array>

namespace game {

std::string_view NameOf(ItemType type)
{
    static constexpr std::array<std::string_view, ItemTypeCount> Names = {"None",
                                                                          "Seperator",
                                                                          "ColoredBalloon",
                                                                          "RocketAndBomb",
                                                                          "DiscoBallAndBomb",
                                                                          "DiscoBallAndRocket",
                                                                          "DoubleDiscoBall",
                                                                          "DoubleBomb",
                                                                          "DoubleRocket",
                                                                          "Bomb",
                                                                          "Rocket",
                                                                          "DiscoBall",
                                                                          "SolidColor1",
                                                                          "SolidColor2",
                                                                          "SolidColor3",
                                                                          "SolidColor4",
                                                                          "SolidColor5",
                                                                          "SolidColor6",
                                                                          "Duck",
                                                                          "Balloon",
                                                                          "Pinata",
                                                                          "LightBulb",
                                                                          "Crate",
                                                                          "ColoredCrate",
                                                                          "Bubble",
                                                                          "GiantDuck",
                                                                          "EasterEgg",
                                                                          "MagicHat",
                                                                          "Carrot",
                                                                          "Jelly",
                                                                          "CanToss",
                                                                          "Cage",
                                                                          "GiantPinata",
                                                                          "Oyster",
                                                                          "Soda",
                                                                          "WaterMelon",
                                                                          "MetalCrate",
                                                                          "Fish",
                                                                          "BalloonGenerator",
                                                                          "Honey",
                                                                          "Diamond",
                                                                          "Billboard",
                                                                          "ColoredSoda",
                                                                          "Blaster",
                                                                          "Soap",
                                                                          "Mole",
                                                                          "Penguin",
                                                                          "BirdHouse",
                                                                          "Bird",
                                                                          "Potion",
                                                                          "Barrel",
                                                                          "Wall",
                                                                          "Stone",
                                                                          "Ufo",
                                                                          "Hanoi",
                                                                          "Gift",
                                                                          "Coconut",
                                                                          "Ivy",
                                                                          "Fireworks",
                                                                          "Vase"};
    auto index = static_cast<std::uint32_t>(type);
    return index < Names.size() ? Names[index] : std::string_view{};
}

}  // namespace game
