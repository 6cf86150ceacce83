#include "tools/playtest/RandomBoards.h"

#include <algorithm>
#include <cstdio>
#include <random>

#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/LevelFile.h"
#include "game/levelfile/TiledToItemType.h"

namespace playtest {

using namespace game;

namespace {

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

constexpr const char* CubeGoals[] = {"yellowcubegoal", "redcubegoal",    "bluecubegoal",
                                     "greencubegoal",  "purplecubegoal", "orangecubegoal"};

class Maker {
public:
    explicit Maker(unsigned seed) : chance(seed) {}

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
        AddGoals();
        return std::move(level);
    }

private:
    int Draw(int from, int to) { return std::uniform_int_distribution(from, to)(chance); }
    bool OneIn(int count) { return Draw(1, count) == 1; }

    void ChoosePieces()
    {
        for (int i = Draw(0, 4); i > 0; --i) {
            const Standing& piece = Pieces[Draw(0, int(std::size(Pieces)) - 1)];
            if (ItemResourcesManager::IsRegistered(TiledToItemType::AsItemType(piece.tile))) pieces.push_back(piece);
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
        if (OneIn(12))
            cell.TiledObject.Id = int(OneIn(2) ? TiledEditorId::None : TiledEditorId::Empty);
        else if (!pieces.empty() && OneIn(6))
            cell.TiledObject.Id = int(pieces[std::size_t(Draw(0, int(pieces.size()) - 1))].tile);
        cell.BubbleCount = OneIn(15);
        if (ItemResourcesManager::IsRegistered(ItemType::Cage) && OneIn(30))
            cell.TiledObject.Properties = {{"frame", "1"}};
        if (ItemResourcesManager::IsRegistered(ItemType::Ivy) && OneIn(40))
            cell.CellItemId = int(TiledEditorId::IvyItem);
        return cell;
    }

    void AddGoals()
    {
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
    std::vector<Standing> pieces;
};

}  // namespace

LevelMetaData MakeRandomBoard(unsigned seed)
{
    LevelMetaData level = Maker(seed).Make();
    Validate(level);
    return level;
}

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
