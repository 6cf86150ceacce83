/*
 * Holds the table of pieces and answers questions about it by name, by type and for a whole level.
 * Calendar builds the table once, and the lookups hand out pointers into it. Such a pointer stands
 * for the piece itself, so equal pieces can be found by comparing addresses. PiecesIn turns the
 * tiles and marks of a level into such pointers through the lookup by type. Rockets, bombs and
 * disco balls are in a table of their own that only the lookup by name reads.
 */
#include "tools/levels/compose/Calendar.h"

#include <algorithm>

#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace compose {

using game::ItemType;

std::span<const Piece> Calendar()
{
    // Static and const, so that pointers to its entries stay valid until the program ends. Entries
    // stand by rising FirstLevel, and no Type appears twice, because the lookup by type returns
    // the first match. The number of Tiles must be a multiple of Colors, as Variety divides one by
    // the other.
    static const std::vector<Piece> pieces = {
        {.Name = "balloon", .FirstLevel = 6, .Type = ItemType::Balloon, .Tiles = {"63"}, .Goal = "balloongoal"},
        {.Name = "duck",
         .FirstLevel = 9,
         .Type = ItemType::Duck,
         .Tiles = {"41", "42", "43", "44", "45"},
         .Goal = "duckgoal",
         .By = Variants::Looks},
        {.Name = "giant-duck",
         .FirstLevel = 11,
         .Type = ItemType::GiantDuck,
         .Tiles = {"121"},
         .Goal = "giantduckgoal"},
        {.Name = "bubble",
         .FirstLevel = 15,
         .Type = ItemType::Bubble,
         .Tiles = {"+"},
         .Goal = "bubblegoal",
         .Covers = true},
        {.Name = "crate", .FirstLevel = 21, .Type = ItemType::Crate, .Tiles = {"65", "66", "67"}, .Goal = "crategoal"},
        {.Name = "magic-hat",
         .FirstLevel = 31,
         .Type = ItemType::MagicHat,
         .Tiles = {"103"},
         .Goal = "carrotgoal",
         .Worth = {6},
         .HowMany = Supply::Endless},
        {.Name = "light-bulb", .FirstLevel = 41, .Type = ItemType::LightBulb, .Tiles = {"64"}, .Goal = "lightbulbgoal"},
        {.Name = "coloured-balloon",
         .FirstLevel = 51,
         .Type = ItemType::ColoredBalloon,
         .Tiles = {"104", "105", "106", "107", "108", "109"},
         .Goal = "coloredballoongoal",
         .Colors = 6},
        {.Name = "coloured-crate",
         .FirstLevel = 61,
         .Type = ItemType::ColoredCrate,
         .Tiles = {"110", "111", "112", "113", "114", "115", "124", "125", "126", "127", "128", "129", "130", "131",
                   "132", "133", "134", "135"},
         .Goal = "colorcrategoal",
         .Colors = 6},
        {.Name = "jelly",
         .FirstLevel = 71,
         .Type = ItemType::Jelly,
         .Tiles = {"123"},
         .Goal = "jellygoal",
         .Many = "jellies"},
        {.Name = "pinata",
         .FirstLevel = 81,
         .Type = ItemType::Pinata,
         .Tiles = {"62"},
         .Goal = "pinatagoal",
         .Many = "piñatas"},
        {.Name = "can-toss",
         .FirstLevel = 101,
         .Type = ItemType::CanToss,
         .Tiles = {"69"},
         .Goal = "cangoal",
         .Worth = {9},
         .Many = "cans"},
        {.Name = "easter-egg",
         .FirstLevel = 121,
         .Type = ItemType::EasterEgg,
         .Tiles = {"71"},
         .Goal = "easteregggoal"},
        {.Name = "cage",
         .FirstLevel = 141,
         .Type = ItemType::Cage,
         .Tiles = {"frame=1"},
         .Goal = "framegoal",
         .Covers = true},
        {.Name = "giant-pinata",
         .FirstLevel = 161,
         .Type = ItemType::GiantPinata,
         .Tiles = {"72"},
         .Goal = "giantpinatagoal",
         .Many = "giant piñatas"},
        {.Name = "oyster", .FirstLevel = 181, .Type = ItemType::Oyster, .Tiles = {"90"}, .Goal = "oystergoal"},
        {.Name = "soda-crate",
         .FirstLevel = 201,
         .Type = ItemType::Soda,
         .Tiles = {"136", "138"},
         .Goal = "sodagoal",
         .Worth = {4, 5}},
        {.Name = "watermelon",
         .FirstLevel = 241,
         .Type = ItemType::WaterMelon,
         .Tiles = {"91"},
         .Goal = "watermelongoal"},
        {.Name = "metal-crate",
         .FirstLevel = 281,
         .Type = ItemType::MetalCrate,
         .Tiles = {"92"},
         .Goal = "metalcrategoal"},
        {.Name = "fish",
         .FirstLevel = 321,
         .Type = ItemType::Fish,
         .Tiles = {"93", "94"},
         .Goal = "bubblegoal",
         .By = Variants::Sides,
         .Worth = {4},
         .HowMany = Supply::Endless,
         .Many = "fish"},
        {.Name = "honey-jar", .FirstLevel = 351, .Type = ItemType::Honey, .Tiles = {"95"}, .Goal = "honeygoal"},
        {.Name = "diamond",
         .FirstLevel = 401,
         .Type = ItemType::Diamond,
         .Tiles = {"96", "97"},
         .Goal = "diamondgoal",
         .By = Variants::Looks},
        {.Name = "billboard", .FirstLevel = 451, .Type = ItemType::Billboard, .Tiles = {"98"}, .Goal = "billboardgoal"},
        {.Name = "coloured-soda-crate",
         .FirstLevel = 501,
         .Type = ItemType::ColoredSoda,
         .Tiles = {"161", "163", "165", "167", "169"},
         .Goal = "sodagoal",
         .Colors = 5,
         .Worth = {4}},
        {.Name = "balloon-machine",
         .FirstLevel = 551,
         .Type = ItemType::BalloonGenerator,
         .Tiles = {"74", "75"},
         .Goal = "balloongoal",
         .By = Variants::Sides,
         .Worth = {4},
         .HowMany = Supply::Endless},
        {.Name = "cannon", .FirstLevel = 601, .Type = ItemType::Blaster, .Tiles = {}, .Colors = 5},
        {.Name = "soap",
         .FirstLevel = 651,
         .Type = ItemType::Soap,
         .Tiles = {"76"},
         .Goal = "soapgoal",
         .Many = "soap"},
        {.Name = "mole", .FirstLevel = 701, .Type = ItemType::Mole, .Tiles = {"77"}, .Goal = "molegoal"},
        {.Name = "penguin", .FirstLevel = 751, .Type = ItemType::Penguin, .Tiles = {"78"}, .Goal = "penguingoal"},
        {.Name = "bird-house",
         .FirstLevel = 801,
         .Type = ItemType::BirdHouse,
         .Tiles = {"54"},
         .Goal = "birdgoal",
         .Worth = {6},
         .HowMany = Supply::Endless},
        {.Name = "potion",
         .FirstLevel = 851,
         .Type = ItemType::Potion,
         .Tiles = {"55", "56", "57", "58", "59", "60"},
         .Goal = "potiongoal",
         .Colors = 6},
        {.Name = "barrel", .FirstLevel = 901, .Type = ItemType::Barrel, .Tiles = {"79"}},
        {.Name = "dynamite-wall", .FirstLevel = 951, .Type = ItemType::Wall, .Tiles = {}, .Colors = 6, .Covers = true},
        {.Name = "stone", .FirstLevel = 1001, .Type = ItemType::Stone, .Tiles = {"99"}, .Goal = "stonegoal"},
        {.Name = "visitor", .FirstLevel = 1101, .Type = ItemType::Ufo, .Tiles = {"51"}, .Goal = "ufogoal"},
        {.Name = "ring-tower", .FirstLevel = 1201, .Type = ItemType::Hanoi, .Tiles = {"48"}, .Goal = "hanoigoal"},
        {.Name = "gift", .FirstLevel = 1301, .Type = ItemType::Gift, .Tiles = {"47"}, .Goal = "giftgoal"},
        {.Name = "coconut", .FirstLevel = 1401, .Type = ItemType::Coconut, .Tiles = {"80"}, .Goal = "coconutgoal"},
        {.Name = "ivy",
         .FirstLevel = 1501,
         .Type = ItemType::Ivy,
         .Tiles = {"^68"},
         .Goal = "ivygoal",
         .Covers = true,
         .Many = "ivy"},
        {.Name = "firework", .FirstLevel = 1601, .Type = ItemType::Fireworks, .Tiles = {"100"}, .Many = "fireworks"},
        {.Name = "vase",
         .FirstLevel = 1701,
         .Type = ItemType::Vase,
         .Tiles = {"35", "36", "37", "38", "39", "40"},
         .Goal = "vasegoal",
         .Colors = 6},
    };
    return pieces;
}

// Works only for a piece that has Tiles, which the cannon and the dynamite wall don't. The colour
// isn't limited here: it must be from 0 to Colors - 1, and is ignored for a piece without colours.
std::string_view Piece::Tile(int color, int variant) const
{
    const int variety = Variety();
    // Looks and sides go round, while strengths stop at the strongest: variant 7 of the duck's
    // five is number 2, "43", but variant 5 of the crate's three is the last, "67".
    if (By != Variants::Strengths) variant %= variety;
    // Colours follow each other in blocks of Variety tiles. The coloured crate has 18 tiles in 6
    // colours, so 3 for each: colour 1 with variant 2 is at 1 * 3 + 2 = 5, "115".
    return Tiles[std::size_t((Colors > 0 ? color * variety : 0) + std::clamp(variant, 0, variety - 1))];
}

// A "light-bulb" becomes "light bulbs". Where Many is given, it is the whole plural and gets no
// 's'.
std::string Piece::Plural() const
{
    std::string many(Many.empty() ? Name : Many);
    std::ranges::replace(many, '-', ' ');
    return Many.empty() ? many + "s" : many;
}

const Piece* FindPiece(std::string_view name)
{
    // Both rockets have the same Type, so only the name tells them apart.
    static const std::vector<Piece> specials = {
        {.Name = "lying-rocket", .FirstLevel = 1, .Type = ItemType::Rocket, .Tiles = {"81"}},
        {.Name = "standing-rocket", .FirstLevel = 1, .Type = ItemType::Rocket, .Tiles = {"82"}},
        {.Name = "bomb", .FirstLevel = 1, .Type = ItemType::Bomb, .Tiles = {"83"}},
        {.Name = "disco-ball",
         .FirstLevel = 1,
         .Type = ItemType::DiscoBall,
         .Tiles = {"84", "85", "86", "87", "88", "89"},
         .Colors = 6},
    };
    // Only the list of spans is temporary. The pieces lie in static tables, so the address that is
    // returned outlives the loop.
    for (std::span<const Piece> pieces : {Calendar(), std::span<const Piece>(specials)})
        if (auto found = std::ranges::find(pieces, name, &Piece::Name); found != pieces.end()) return &*found;
    return nullptr;
}

const Piece* FindPiece(ItemType type)
{
    // The spans from both calls view the same vector, so the iterator may be compared with the end
    // of the second one. Cubes and specials have no entry in it and end up as null.
    auto found = std::ranges::find(Calendar(), type, &Piece::Type);
    return found == Calendar().end() ? nullptr : &*found;
}

std::set<const Piece*> PiecesIn(const game::LevelMetaData& level)
{
    // A set, since a piece counts once however many of it there are. All its pointers lead into
    // the one table, so walking through the set gives the pieces in the Calendar's order.
    std::set<const Piece*> pieces;
    auto add = [&pieces](ItemType type) {
        // Types without an entry are passed over, so a null pointer never gets into the set.
        if (const Piece* piece = FindPiece(type)) pieces.insert(piece);
    };
    auto addTile = [&](const game::TiledObjectMetaData& tile) {
        // One tile can add up to three pieces: the one its id makes, and a cage and a wall that
        // its properties add. A crate in a frame gives both the crate and the cage.
        add(game::TiledToItemType::MadeBy(game::TiledEditorId(tile.Id)));
        const game::ItemProperties properties(tile.Properties);
        if (properties.HasFrame) add(ItemType::Cage);
        if (properties.WallGroup) add(ItemType::Wall);
    };
    for (const game::CellMetaData& cell : level.CellList) {
        addTile(cell.TiledObject);
        // Bubbles and ivy are also noted in the cell itself, apart from its tile, so a look at the
        // tile alone would miss them.
        if (cell.BubbleCount > 0) add(ItemType::Bubble);
        if (cell.CellItemId > 0) add(ItemType::Ivy);
    }
    // Tiles in groups are not in the cell list, but a piece that appears only there must count
    // too. They go through the same check, with cages and walls.
    for (const game::GroupMetaData& group : level.GroupList)
        for (const game::TiledObjectMetaData& tile : group.Items)
            addTile(tile);
    return pieces;
}

// Anything the Calendar doesn't list may appear from the first level on. A crate gives 21, a
// rocket 1.
int FirstLevelOf(ItemType type)
{
    const Piece* piece = FindPiece(type);
    return piece ? piece->FirstLevel : 1;
}

}  // namespace compose
