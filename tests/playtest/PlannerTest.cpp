/*
 * Plays one board with players of different skill and compares how often they win.
 */
#include <gtest/gtest.h>

#include "game/levelfile/LevelSource.h"
#include "tools/playtest/AutoPlayer.h"

namespace {

using playtest::Style;

// The same twelve seeds serve each style, so the counts can be compared. The header ends in a line
// break because the board's text follows directly.
int CountWins(const std::string& board, Style style)
{
    const game::LevelMetaData level =
        game::ParseLevelSource("name Trial\nmoves 16\nstars 1 2 3\ngroup 1 : 1*1 2*1 3*1 4*1\n" + board, "trial");
    playtest::AutoPlayer player;
    player.LeavesWhenWon = true;
    int wins = 0;
    for (unsigned seed = 1; seed <= 12; ++seed)
        wins += player.Play(level, 100, style, seed).Won;
    return wins;
}

TEST(Planner, GathersGroupsForWhatOnlySpecialItemsBreak)
{
    const std::string board =
        "goal pinatagoal 6\nboard\n21 21 21 21 21 21 21\n21 21 21 21 21 21 21\n21 21 21 21 21 21 21\n"
        "21 21 21 21 21 21 21\n21 21 21 21 21 21 21\n62 21 62 21 62 21 62\n62 21 21 21 21 21 62\n";
    const int faultless = CountWins(board, Style::Faultless), careless = CountWins(board, Style::Careless);
    EXPECT_GE(faultless, 9);
    // Both comparisons are strict, so careless has to win between one and eleven games.
    EXPECT_GT(faultless, careless);
    EXPECT_GT(careless, CountWins(board, Style::Random));
}

}  // namespace
