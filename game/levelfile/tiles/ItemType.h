#pragma once

#include <cstdint>
#include <string_view>

namespace game {

/// Every kind of piece on the board, and the kinds that only goals know (Carrot, Bird).
enum class ItemType : std::int32_t {
    None = 0,
    Seperator = 1,
    ColoredBalloon = 2,
    RocketAndBomb = 3,
    DiscoBallAndBomb = 4,
    DiscoBallAndRocket = 5,
    DoubleDiscoBall = 6,
    DoubleBomb = 7,
    DoubleRocket = 8,
    Bomb = 9,
    Rocket = 10,
    DiscoBall = 11,
    SolidColor1 = 12,
    SolidColor2 = 13,
    SolidColor3 = 14,
    SolidColor4 = 15,
    SolidColor5 = 16,
    SolidColor6 = 17,
    Duck = 18,
    Balloon = 19,
    Pinata = 20,
    LightBulb = 21,
    Crate = 22,
    ColoredCrate = 23,
    Bubble = 24,
    GiantDuck = 25,
    EasterEgg = 26,
    MagicHat = 27,
    Carrot = 28,
    Jelly = 29,
    CanToss = 30,
    Cage = 31,
    GiantPinata = 32,
    Oyster = 33,
    Soda = 34,
    WaterMelon = 35,
    MetalCrate = 36,
    Fish = 37,
    BalloonGenerator = 38,
    Honey = 39,
    Diamond = 40,
    Billboard = 41,
    ColoredSoda = 42,
    Blaster = 43,
    Soap = 44,
    Mole = 45,
    Penguin = 46,
    BirdHouse = 47,
    Bird = 48,
    Potion = 49,
    Barrel = 50,
    Wall = 51,
    Stone = 52,
    Ufo = 53,
    Hanoi = 54,
    Gift = 55,
    Coconut = 56,
    Ivy = 57,
    Fireworks = 58,
    Vase = 59,
};

/// Arrays indexed by ItemType have this many entries.
constexpr int ItemTypeCount = 60;

/// The enumerator's name, "" for a number without one.
std::string_view NameOf(ItemType type);

constexpr bool IsCube(ItemType type)
{
    return type >= ItemType::SolidColor1 && type <= ItemType::SolidColor6;
}

}  // namespace game
