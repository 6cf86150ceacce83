#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <set>

#include "game/levelfile/LevelFile.h"
#include "game/levelfile/LevelSource.h"
#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "tools/levels/compose/Calendar.h"
#include "tools/playtest/AutoPlayer.h"

namespace {

using game::LevelMetaData;
using playtest::Style;

/// The levels as the game gets them: compiled and read back.
std::map<int, LevelMetaData> CompileLevels()
{
    std::map<int, LevelMetaData> levels;
    for (const auto& entry : std::filesystem::directory_iterator(LEVEL_SOURCES)) {
        int number = std::atoi(entry.path().stem().c_str());
        if (number == 0) continue;
        std::ifstream file(entry.path());
        std::string text{std::istreambuf_iterator<char>(file), {}};
        LevelMetaData source = game::ParseLevelSource(text, entry.path().string());
        levels[number] = game::ReadLevelFile(game::LevelDataMetaSerializer::WriteWithPrefix(source));
    }
    return levels;
}

TEST(Levels, FollowOneAnotherAndShowNoPieceBeforeItsOwn)
{
    const std::map<int, LevelMetaData> levels = CompileLevels();
    EXPECT_EQ(levels.begin()->first, 1);
    EXPECT_EQ(levels.rbegin()->first, int(levels.size()));
    for (const auto& [number, level] : levels) {
        std::set<game::ItemType> pieces;
        auto add = [&pieces](const game::TiledObjectMetaData& tile) {
            pieces.insert(game::TiledToItemType::MadeBy(game::TiledEditorId(tile.Id)));
            game::ItemProperties properties(tile.Properties);
            if (properties.HasFrame) pieces.insert(game::ItemType::Cage);
            if (properties.WallGroup) pieces.insert(game::ItemType::Wall);
        };
        for (const game::CellMetaData& cell : level.CellList) {
            add(cell.TiledObject);
            if (cell.BubbleCount > 0) pieces.insert(game::ItemType::Bubble);
            if (cell.CellItemId > 0) pieces.insert(game::ItemType::Ivy);
        }
        for (const game::GroupMetaData& group : level.GroupList)
            for (const game::TiledObjectMetaData& tile : group.Items)
                add(tile);
        for (game::ItemType piece : pieces)
            EXPECT_LE(compose::FirstLevelOf(piece), number) << "level " << number << " has " << NameOf(piece);
    }
}

/// The first thirty, which everybody plays, in each style; of the others some, in one style after another.
TEST(Levels, EndCleanlyWhoeverPlays)
{
    std::map<Style, int> wins;
    playtest::AutoPlayer player;
    for (const auto& [number, level] : CompileLevels()) {
        if (number > 30 && number % 37 != 0) continue;
        for (Style style : {Style::Random, Style::Largest, Style::Goals}) {
            if (number > 30 && number / 37 % 3 != int(style)) continue;
            SCOPED_TRACE("level " + std::to_string(number) + ", style " + std::to_string(int(style)));
            playtest::Game game = player.Play(level, number, style, 1);
            EXPECT_EQ(game.Fault, "");
            if (!game.Won) continue;
            ++wins[style];
            EXPECT_LT(game.MovesLeft, level.MoveCount - 1) << "won by the first tap";
        }
    }
    EXPECT_GT(wins[Style::Goals], wins[Style::Random]) << "the levels ask for no thought";
}

}  // namespace
