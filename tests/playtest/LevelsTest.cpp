#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include "game/levelfile/LevelFile.h"
#include "game/levelfile/LevelSource.h"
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

TEST(Levels, FollowOneAnotherWithoutAGap)
{
    std::map<int, LevelMetaData> levels = CompileLevels();
    ASSERT_GE(levels.size(), 30u);
    EXPECT_EQ(levels.begin()->first, 1);
    EXPECT_EQ(levels.rbegin()->first, int(levels.size()));
}

TEST(Levels, EndCleanlyWhoeverPlays)
{
    constexpr int GamesEach = 3;
    std::map<Style, int> wins;
    playtest::AutoPlayer player;
    for (const auto& [number, level] : CompileLevels())
        for (Style style : {Style::Random, Style::Largest, Style::Goals})
            for (unsigned seed = 1; seed <= GamesEach; ++seed) {
                SCOPED_TRACE("level " + std::to_string(number) + ", style " + std::to_string(int(style)) + ", seed " +
                             std::to_string(seed));
                playtest::Game game = player.Play(level, number, style, seed);
                EXPECT_EQ(game.Fault, "");
                if (!game.Won) continue;
                ++wins[style];
                EXPECT_LT(game.MovesLeft, level.MoveCount - 1) << "won by the first tap";
                EXPECT_GE(game.Stars, 1);
            }
    EXPECT_GT(wins[Style::Largest], wins[Style::Random]) << "the levels ask for no thought";
    EXPECT_GT(wins[Style::Goals], wins[Style::Largest]) << "looking at the goals is no use";
}

}  // namespace
