#include "tools/levels/compose/Calendar.h"

namespace compose {

using game::ItemType;

std::span<const Piece> Calendar()
{
    static const std::vector<Piece> pieces = {
        {"Balloons", 6, ItemType::Balloon, Place::Pattern, {"63"}, "balloongoal"},
        {"Ducks", 9, ItemType::Duck, Place::Top, {"41", "42", "43", "44", "45"}, "duckgoal", Supply::Endless},
        {"Giant duck", 11, ItemType::GiantDuck, Place::Square, {"121"}, "giantduckgoal"},
        {"Bubbles", 15, ItemType::Bubble, Place::Cover, {"+"}, "bubblegoal"},
        {"Crates", 21, ItemType::Crate, Place::Pattern, {"65", "66", "67"}, "crategoal"},
        {"Magic hats", 31, ItemType::MagicHat, Place::Edge, {"103"}, "carrotgoal", Supply::Endless},
        {"Light bulbs", 41, ItemType::LightBulb, Place::Pattern, {"64"}, "lightbulbgoal"},
        {"Coloured balloons",
         51,
         ItemType::ColoredBalloon,
         Place::Pattern,
         {"104", "105", "106", "107", "108", "109"},
         "coloredballoongoal",
         Supply::Fixed,
         true},
        {"Coloured crates",
         61,
         ItemType::ColoredCrate,
         Place::Pattern,
         {"110", "113", "124", "127", "130", "133"},
         "colorcrategoal",
         Supply::Fixed,
         true},
        {"Jelly", 71, ItemType::Jelly, Place::Some, {"123"}, "jellygoal", Supply::Growing},
        {"Pinatas", 81, ItemType::Pinata, Place::Some, {"62"}, "pinatagoal"},
        {"Can toss", 101, ItemType::CanToss, Place::Square, {"69"}, "cangoal"},
        {"Easter eggs", 121, ItemType::EasterEgg, Place::Pattern, {"71"}, "easteregggoal"},
        {"Cages", 141, ItemType::Cage, Place::Cover, {"{frame=1}"}, "framegoal"},
        {"Giant pinatas", 161, ItemType::GiantPinata, Place::Square, {"72"}, "giantpinatagoal"},
        {"Oysters", 181, ItemType::Oyster, Place::Pattern, {"90"}, "oystergoal"},
        {"Soda", 201, ItemType::Soda, Place::Square, {"136", "138"}, "sodagoal"},
        {"Watermelons", 241, ItemType::WaterMelon, Place::Pattern, {"91"}, "watermelongoal"},
        {"Metal crates", 281, ItemType::MetalCrate, Place::Some, {"92"}, "metalcrategoal"},
        {"Fish", 321, ItemType::Fish, Place::Edge, {"93", "94"}, "bubblegoal", Supply::Endless},
        {"Honey", 351, ItemType::Honey, Place::Pattern, {"95"}, "honeygoal"},
        {"Diamonds", 401, ItemType::Diamond, Place::Pattern, {"96", "97"}, "diamondgoal"},
        {"Billboards", 451, ItemType::Billboard, Place::Rows, {"98"}, "billboardgoal"},
        {"Coloured soda",
         501,
         ItemType::ColoredSoda,
         Place::Square,
         {"161", "163", "165", "167", "169"},
         "sodagoal",
         Supply::Fixed,
         true},
        {"Balloon machines",
         551,
         ItemType::BalloonGenerator,
         Place::Edge,
         {"74", "75"},
         "balloongoal",
         Supply::Endless},
        {"Blasters", 601, ItemType::Blaster, Place::Blaster, {}, {}},
        {"Soap", 651, ItemType::Soap, Place::Some, {"76"}, "soapgoal"},
        {"Moles", 701, ItemType::Mole, Place::Pattern, {"77"}, "molegoal"},
        {"Penguins", 751, ItemType::Penguin, Place::Some, {"78"}, "penguingoal"},
        {"Bird houses", 801, ItemType::BirdHouse, Place::Some, {"54"}, "birdgoal", Supply::Endless},
        {"Potions",
         851,
         ItemType::Potion,
         Place::Pattern,
         {"55", "56", "57", "58", "59", "60"},
         "potiongoal",
         Supply::Fixed,
         true},
        {"Barrels", 901, ItemType::Barrel, Place::FromAbove, {"79"}, {}},
        {"Dynamite walls", 951, ItemType::Wall, Place::Wall, {}, {}},
        {"Stones", 1001, ItemType::Stone, Place::Rows, {"99"}, "stonegoal"},
        {"Visitors", 1101, ItemType::Ufo, Place::Low, {"51"}, "ufogoal"},
        {"Ring towers", 1201, ItemType::Hanoi, Place::Some, {"48"}, "hanoigoal"},
        {"Gifts", 1301, ItemType::Gift, Place::Pattern, {"47"}, "giftgoal"},
        {"Coconuts", 1401, ItemType::Coconut, Place::Pattern, {"80"}, "coconutgoal"},
        {"Ivy", 1501, ItemType::Ivy, Place::Cover, {"^68"}, "ivygoal"},
        {"Fireworks", 1601, ItemType::Fireworks, Place::Some, {"100"}, {}},
        {"Vases",
         1701,
         ItemType::Vase,
         Place::Pattern,
         {"35", "36", "37", "38", "39", "40"},
         "vasegoal",
         Supply::Fixed,
         true},
    };
    return pieces;
}

int FirstLevelOf(ItemType type)
{
    for (const Piece& piece : Calendar())
        if (piece.Type == type) return piece.FirstLevel;
    return 1;
}

}  // namespace compose
