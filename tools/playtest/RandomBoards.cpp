/*
 * Turns a seed into a level's data and plays a run of such levels, counting those that end with a
 * fault. A Maker draws size, moves and colours first, then fills the cells, lays larger pieces,
 * tiles and walls over them, and derives the goals last from what was put down. Everything comes
 * from one stream of random numbers, so adding, dropping or moving a single draw changes every
 * board that follows from a seed. The later steps share a set of covered cells, which keeps them
 * from overwriting a large piece or a wall.
 */
#include "tools/playtest/RandomBoards.h"

#include <algorithm>
#include <cstdio>
#include <random>
#include <set>

#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/LevelFile.h"
#include "game/levelfile/tiles/Footprint.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace playtest {

using namespace game;

namespace {

// A tile together with the goal it can serve; a null goal means that the piece is placed but never
// asked for.
struct Standing {
    TiledEditorId tile;
    const char* goal;
};
/// Pieces that need no others beside them.
constexpr Standing Pieces[] = {
    {TiledEditorId::RocketHorizantal, nullptr},
    {TiledEditorId::RocketVertical, nullptr},
    {TiledEditorId::Bomb, nullptr},
    {TiledEditorId::DiscoBallColor1, nullptr},
    {TiledEditorId::Duck1, "duckgoal"},
    {TiledEditorId::UfoItem, "ufogoal"},
    {TiledEditorId::HanoiItem, "hanoigoal"},
    {TiledEditorId::GiftItem, "giftgoal"},
    {TiledEditorId::BirdHouse, "birdgoal"},
    {TiledEditorId::VaseRed, "vasegoal"},
    {TiledEditorId::PotionYellow, "potiongoal"},
    {TiledEditorId::Pinata, "pinatagoal"},
    {TiledEditorId::Balloon, "balloongoal"},
    {TiledEditorId::LightBulb, "lightbulbgoal"},
    {TiledEditorId::Crate, "crategoal"},
    {TiledEditorId::CrateLayer2, "crategoal"},
    {TiledEditorId::EasterEgg, "easteregggoal"},
    {TiledEditorId::BalloonGenerator1, "balloongoal"},
    {TiledEditorId::Soap, "soapgoal"},
    {TiledEditorId::MoleItem, "molegoal"},
    {TiledEditorId::PenguinItem, "penguingoal"},
    {TiledEditorId::BarrelItem, nullptr},
    {TiledEditorId::CoconutItem, "coconutgoal"},
    {TiledEditorId::Oyster, "oystergoal"},
    {TiledEditorId::WaterMelon, "watermelongoal"},
    {TiledEditorId::MetalCrate, "metalcrategoal"},
    {TiledEditorId::Fish1, "bubblegoal"},
    {TiledEditorId::Honey, "honeygoal"},
    {TiledEditorId::DiamondOpen, "diamondgoal"},
    {TiledEditorId::FireworksItem, nullptr},
    {TiledEditorId::MagicHat, "carrotgoal"},
    {TiledEditorId::ColoredBalloon2, "coloredballoongoal"},
    {TiledEditorId::ColorCrateBlue1, "colorcrategoal"},
    {TiledEditorId::Jelly, "jellygoal"},
};

/// Pieces larger than a cell.
constexpr Standing LargePieces[] = {
    {TiledEditorId::GiantDuck, "giantduckgoal"}, {TiledEditorId::GiantPinata, "giantpinatagoal"},
    {TiledEditorId::CanToss, "cangoal"},         {TiledEditorId::Soda4, "sodagoal"},
    {TiledEditorId::Soda5, "sodagoal"},          {TiledEditorId::ColoredSodaYellow, "sodagoal"},
    {TiledEditorId::ColoredSodaRed, "sodagoal"}, {TiledEditorId::BlasterYellowUp, nullptr},
    {TiledEditorId::BlasterRedRight, nullptr},   {TiledEditorId::BlasterYellowDown, nullptr},
    {TiledEditorId::BlasterRedLeft, nullptr},
};
/// Touching tiles of these are one piece.
constexpr Standing Tiles[] = {{TiledEditorId::Stone, "stonegoal"}, {TiledEditorId::Billboard, "billboardgoal"}};

// Indexed by colour from 0. AddGoals draws only below `colors`, so with 3 colours just the first
// three names can come up.
constexpr const char* CubeGoals[] = {"yellowcubegoal", "redcubegoal",    "bluecubegoal",
                                     "greencubegoal",  "purplecubegoal", "orangecubegoal"};

// Good for one level only, since Make moves the result out of it.
class Maker {
public:
    explicit Maker(unsigned seed) : chance(seed) {}

    // The order matters: `colors` and `pieces` have to be set before the groups and cells that
    // read them, and the cell list has to be full before anything is laid on it, because `covered`
    // keeps pointers into that list and further growth could leave them dangling.
    LevelMetaData Make()
    {
        level.Name = "random";
        level.Width = Draw(2, 9);
        level.Height = Draw(2, 9);
        level.MoveCount = Draw(1, 25);
        level.Stars = {1000, 3000, 9000};
        colors = Draw(2, 6);
        ChoosePieces();
        AddGroups();
        for (int i = 0; i < level.Width * level.Height; ++i)
            level.CellList.push_back(MakeCell());
        level.CellList.back().TiledObject.Id = int(TiledEditorId::Group1);  // at least one cell
        for (int i = Draw(0, 3); i > 0; --i)
            AddLargePiece(LargePieces[Draw(0, int(std::size(LargePieces)) - 1)]);
        if (OneIn(4)) AddTiles(Tiles[Draw(0, int(std::size(Tiles)) - 1)]);
        for (const char* wall : {"a", "b"})
            if (OneIn(5)) AddWall(wall);
        AddGoals();
        return std::move(level);
    }

private:
    // Both ends are included, so an index into a list needs its size less one. The standard leaves
    // the distribution's method open, so another standard library may give another board for the
    // same seed.
    int Draw(int from, int to) { return std::uniform_int_distribution(from, to)(chance); }
    bool OneIn(int count) { return Draw(1, count) == 1; }

    // Up to four draws with repeats allowed; a piece drawn twice also turns up twice as often in
    // MakeCell. Those without a kind in the resources are dropped, so `pieces` may well stay
    // empty.
    void ChoosePieces()
    {
        for (int i = Draw(0, 4); i > 0; --i) {
            const Standing& piece = Pieces[Draw(0, int(std::size(Pieces)) - 1)];
            if (ItemResourcesManager::GetKind(TiledToItemType::AsItemType(piece.tile))) pieces.push_back(piece);
        }
    }

    void AddGroups()
    {
        GroupMetaData& cubes = level.GroupList.emplace_back();
        cubes.Name = "group1";
        cubes.Ratio = 100;
        cubes.UseForDrop = 1;
        for (int color = 1; color <= colors; ++color)
            cubes.Items.push_back({.Id = color, .Ratio = Draw(10, 30)});
        // Adding this group may move the list's elements, so `cubes` must not be used from here
        // on.
        GroupMetaData& others = level.GroupList.emplace_back();
        others.Name = "group2";
        others.Ratio = 5;
        others.UseForDrop = 1;
        others.GeneratePerTurn = 1;
        others.DropInterval = OneIn(2) ? Draw(5, 30) : 0;
        for (const Standing& piece : pieces)
            others.Items.push_back({.Id = int(piece.tile), .Ratio = 1});
    }

    CellMetaData MakeCell()
    {
        CellMetaData cell;
        cell.TiledObject.Id = int(TiledEditorId::Group1);
        // One cell in twelve becomes a gap of either sort. Of the rest one in six holds a piece,
        // which is 11/72 or about 15% of all cells when there are pieces to choose from.
        if (OneIn(12))
            cell.TiledObject.Id = int(OneIn(2) ? TiledEditorId::None : TiledEditorId::Empty);
        else if (!pieces.empty() && OneIn(6))
            cell.TiledObject.Id = int(pieces[std::size_t(Draw(0, int(pieces.size()) - 1))].tile);
        cell.BubbleCount = OneIn(15);
        // The kind is asked for before the draw, so where it is missing no number is used up, and
        // the rest of the board differs for the same seed.
        if (ItemResourcesManager::GetKind(ItemType::Cage) && OneIn(30)) cell.TiledObject.Properties = {{"frame", "1"}};
        if (ItemResourcesManager::GetKind(ItemType::Ivy) && OneIn(40)) cell.CellItemId = int(TiledEditorId::IvyItem);
        return cell;
    }

    // The list starts with the highest row, while y counts from the lowest. On a board 3 wide and
    // 4 high, (1, 0) is entry (4 - 1 - 0) * 3 + 1 = 10.
    CellMetaData& CellAt(int x, int y) { return level.CellList[std::size_t((level.Height - 1 - y) * level.Width + x)]; }

    /// Where there is room for it; else nowhere.
    void AddLargePiece(const Standing& piece)
    {
        static constexpr Direction Ways[] = {Direction::Up, Direction::Down, Direction::Left, Direction::Right};
        const Direction way = Ways[Draw(0, 3)];
        const ItemType type = TiledToItemType::AsItemType(piece.tile);
        const int x = Draw(0, level.Width - 1), y = Draw(0, level.Height - 1);
        std::vector<CellMetaData*> cells;
        // All cells are gathered and checked before the first is written, so a piece that doesn't
        // fit leaves the board as it was and adds no goal.
        for (CellOffset place : OtherCellsOf(type, way)) {
            if (x + place.X >= level.Width || y + place.Y >= level.Height) return;
            cells.push_back(&CellAt(x + place.X, y + place.Y));
        }
        // The piece's own cell goes in last; `cells.back()` below relies on that.
        cells.push_back(&CellAt(x, y));
        if (std::ranges::any_of(cells, [this](const CellMetaData* cell) { return covered.contains(cell); })) return;
        // Resetting the whole cell also takes away a bubble, frame or ivy that MakeCell put there.
        for (CellMetaData* cell : cells) {
            *cell = {};
            cell->TiledObject.Id = int(TiledEditorId::Empty);
            covered.insert(cell);
        }
        TiledObjectMetaData& own = cells.back()->TiledObject;
        own.Id = int(piece.tile);
        if (type == ItemType::Blaster) {
            own.Properties = Collects();
            own.Properties.push_back({"direction", std::to_string(int(way))});
        }
        large.push_back(piece);
    }

    std::vector<MapFieldEntry> Collects()
    {
        // Colours count from 0 here but from 1 in the cube group: with 3 colours the cubes have
        // ids 1 to 3 and this draws 0 to 2.
        return {{"capacity", std::to_string(Draw(1, 12))}, {"matchtype", std::to_string(Draw(0, colors - 1))}};
    }

    /// The cells of a rectangle that nothing large covers yet.
    std::vector<CellMetaData*> FreeCells()
    {
        std::vector<CellMetaData*> cells;
        // Each side spans one to four cells and is cut off at the edge: on a width of 9, left 7
        // with a draw of 3 ends at 8, not 10. The result is empty when everything inside is
        // covered.
        const int left = Draw(0, level.Width - 1), right = std::min(level.Width - 1, left + Draw(0, 3));
        const int lowest = Draw(0, level.Height - 1), highest = std::min(level.Height - 1, lowest + Draw(0, 3));
        for (int x = left; x <= right; ++x)
            for (int y = lowest; y <= highest; ++y)
                if (!covered.contains(&CellAt(x, y))) cells.push_back(&CellAt(x, y));
        return cells;
    }

    void AddTiles(const Standing& tile)
    {
        // Only the tiled object is replaced, so a bubble or ivy on the cell stays. The cells
        // aren't marked as covered, and a wall may still take them in.
        for (CellMetaData* cell : FreeCells())
            cell->TiledObject = {.Id = int(tile.tile)};
        large.push_back(tile);
    }

    void AddWall(const char* name)
    {
        // Drawn once for the whole wall, so that all its cells carry the same capacity and colour.
        const std::vector<MapFieldEntry> collects = Collects();
        for (CellMetaData* cell : FreeCells()) {
            auto& properties = cell->TiledObject.Properties;
            // Appended rather than assigned, which keeps a frame that the cell already has.
            // Covering the cells afterwards keeps the second wall off the first.
            properties.insert(properties.end(), collects.begin(), collects.end());
            properties.push_back({"wall", name});
            covered.insert(cell);
        }
    }

    void AddGoals()
    {
        // Large pieces go to the front, so their goals get the few places before those of the
        // small ones. A goal name is taken once only, as several pieces share one, such as the
        // sodas.
        pieces.insert(pieces.begin(), large.begin(), large.end());
        level.GoalList.push_back({CubeGoals[Draw(0, colors - 1)], Draw(1, 40)});
        if (OneIn(3)) level.GoalList.push_back({"bubblegoal", Draw(1, 3)});
        // Soap adds the goal of its bubbles by itself: three goals leave room for it.
        for (const Standing& piece : pieces)
            if (piece.goal && level.GoalList.size() < 3 &&
                std::ranges::find(level.GoalList, piece.goal, &GoalMetaData::Name) == level.GoalList.end())
                level.GoalList.push_back({piece.goal, Draw(1, 3)});
    }

    std::mt19937 chance;
    LevelMetaData level;
    int colors = 0;
    std::vector<Standing> pieces, large;
    std::set<const CellMetaData*> covered;
};

}  // namespace

// The same seed gives the same board again as long as the loaded item kinds are the same, which is
// how a reported fault can be replayed.
LevelMetaData MakeRandomBoard(unsigned seed)
{
    LevelMetaData level = Maker(seed).Make();
    Validate(level);
    return level;
}

// Board i uses seed + i for its making and its play alike. The seed printed with a fault is
// therefore the one to pass in again, with a single game.
int PlayRandomBoards(AutoPlayer& player, int games, unsigned seed)
{
    int won = 0, faults = 0;
    for (int i = 0; i < games; ++i, ++seed) {
        Game game = player.Play(MakeRandomBoard(seed), int(seed % 200) + 1, Style(seed % 2), seed, true);
        won += game.Won;
        if (game.Fault.empty()) continue;
        ++faults;
        std::printf("random board %u: %s\n", seed, game.Fault.c_str());
    }
    std::printf("%d random boards, %d won\n", games, won);
    return faults;
}

}  // namespace playtest
