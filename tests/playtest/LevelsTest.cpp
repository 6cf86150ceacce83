/*
 * Checks the level files that the game is given, by reading them and by letting an automatic
 * player play them. Each test reads the levels anew, by number. The first three hold them against
 * the composer's calendar, lands, schedule and goals; the others play with fixed seeds and look at
 * losses, at whether a game repeats itself and at faults. The path to the levels is relative, so
 * the tests have to be started from the directory that holds `data`.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <set>

#include "game/levelfile/LevelFile.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "tools/levels/compose/Curve.h"
#include "tools/levels/compose/Gravity.h"
#include "tools/levels/compose/Schedule.h"
#include "tools/playtest/AutoPlayer.h"

namespace {

using game::LevelMetaData;
using playtest::Style;

/// The levels as the game gets them, by their numbers.
std::map<int, LevelMetaData> ReadLevels()
{
    std::map<int, LevelMetaData> levels;
    // Stops at the first number without a file, so the map holds 1 to n without a gap. If 700 were
    // missing, only 699 levels would be read, and the first test would notice that the directory
    // holds more files.
    for (int number = 1;; ++number) {
        std::ifstream file("data/level/" + game::LevelFileName(number), std::ios::binary);
        if (!file) return levels;
        levels[number] = game::ReadLevelFile(std::string{std::istreambuf_iterator<char>(file), {}});
    }
}

TEST(Levels, FollowOneAnotherAndShowNoPieceBeforeItsOwn)
{
    const std::map<int, LevelMetaData> levels = ReadLevels();
    const auto files = std::filesystem::directory_iterator("data/level");
    EXPECT_EQ(std::distance(begin(files), end(files)), std::ssize(levels)) << "a number is missing";
    for (const auto& [number, level] : levels)
        for (const compose::Piece* piece : compose::PiecesIn(level))
            EXPECT_LE(piece->FirstLevel, number) << "level " << number << " has " << piece->Name;
}

TEST(Levels, BringEveryPieceBackInEveryLandAndNoLevelTwice)
{
    const std::map<int, LevelMetaData> levels = ReadLevels();
    for (int first = 1; first <= levels.rbegin()->first; first = compose::LandOf(first).Last + 1) {
        std::set<const compose::Piece*> pieces;
        for (int number = first; number <= compose::LandOf(first).Last; ++number)
            pieces.merge(compose::PiecesIn(levels.at(number)));
        // Pieces are compared by address, so this has to be a reference: the address of a copy
        // would not be in the set. A piece that first appears within this land is not asked for
        // yet.
        for (const compose::Piece& piece : compose::Calendar())
            if (piece.FirstLevel < first) EXPECT_TRUE(pieces.contains(&piece)) << piece.Name << " from " << first;
    }
    std::map<std::string, int> latest;
    for (const auto& [number, level] : levels) {
        // `latest` holds the last number under which a name was seen, and the levels come in
        // rising order, so each repeat is measured from the one just before it.
        if (auto same = latest.find(level.Name); same != latest.end())
            EXPECT_GT(number - same->second, compose::Schedule::Apart) << number << ' ' << level.Name;
        latest[level.Name] = number;
    }
}

/// Who is asked for such pieces clears all that there are and will be, and none of them lies where no cube ever comes
/// to.
TEST(Levels, AskForWhatCanBeDone)
{
    playtest::AutoPlayer player;  // registers the pieces
    for (const auto& [number, level] : ReadLevels()) {
        std::map<std::string, int> counts;
        std::set<std::string> falling;  // as many as are needed
        for (const game::GroupMetaData& group : level.GroupList)
            for (const game::TiledObjectMetaData& tile : group.Items)
                if (const auto* piece = compose::FindPiece(game::TiledToItemType::MadeBy(game::TiledEditorId(tile.Id))))
                    falling.emplace(piece->Goal);
        const compose::Gravity gravity(level);
        for (int x = 0; x < level.Width; ++x)
            for (int y = 0; y < level.Height; ++y) {
                const game::CellMetaData& cell = level.CellAt(x, y);
                // Only cells within the height of the board are checked for being sealed, but
                // pieces in all rows are counted below, since those above are still to come.
                if (y < level.BoardHeight() && cell.BubbleCount > 0)
                    EXPECT_FALSE(gravity.IsSealed(x, y)) << number << ": " << x << ", " << y;
                const auto* piece =
                    compose::FindPiece(game::TiledToItemType::MadeBy(game::TiledEditorId(cell.TiledObject.Id)));
                if (piece) ++counts[std::string(piece->Goal)];
            }
        for (const game::GoalMetaData& goal : level.GoalList) {
            EXPECT_GT(goal.Count, 0) << number << ": " << goal.Name;
            // These goals must ask for exactly as many pieces as the level holds, unless more of
            // them can fall in from a group. If the level holds none, the count is 0 and any
            // positive goal fails.
            if ((goal.Name == "pinatagoal" || goal.Name == "watermelongoal" || goal.Name == "penguingoal") &&
                !falling.contains(goal.Name))
                EXPECT_EQ(goal.Count, counts[goal.Name]) << number << ": " << goal.Name;
        }
    }
}

TEST(Levels, CanHardlyBeLostInTheBeginning)
{
    playtest::AutoPlayer player;
    player.LeavesWhenWon = true;
    const std::map<int, LevelMetaData> levels = ReadLevels();
    int lost = 0;
    for (int number = 1; number <= 10; ++number)
        for (unsigned seed = 1; seed <= 10; ++seed)
            lost += !player.Play(levels.at(number), number, Style::Careless, seed).Won;
    EXPECT_LE(lost, 6);
}

/// The composer relies on it, and so does whoever looks for a fault that a player has seen.
TEST(Levels, AreTheSameGameWhateverWasPlayedBefore)
{
    auto play = [](playtest::AutoPlayer& player, int number, const LevelMetaData& level) {
        playtest::Game game = player.Play(level, number, Style::Careless, 1);
        return std::tuple(game.MovesLeft, game.Score, game.Taps, game.InVain, game.GoalsLeft);
    };
    const std::map<int, LevelMetaData> levels = ReadLevels();
    // The type is taken from what `play` returns. Nothing is played here, as decltype does not
    // evaluate its operand.
    std::map<int, decltype(play(std::declval<playtest::AutoPlayer&>(), 1, levels.at(1)))> fresh;
    for (int number = 41; number <= int(levels.size()); number += 41) {
        playtest::AutoPlayer player;
        fresh[number] = play(player, number, levels.at(number));
    }
    // One player now goes through all the levels in turn, so each game after the first has others
    // behind it. It must still equal the game of a player that was new.
    playtest::AutoPlayer player;
    for (const auto& [number, game] : fresh)
        EXPECT_EQ(play(player, number, levels.at(number)), game) << "level " << number;
}

/// The first thirty, which everybody plays, in each style; of the others some, in one style after another.
TEST(Levels, EndCleanlyWhoeverPlays)
{
    std::map<Style, int> wins;
    playtest::AutoPlayer player;
    for (const auto& [number, level] : ReadLevels()) {
        if (number > 30 && number % 37 != 0) continue;
        for (Style style : {Style::Random, Style::Largest, Style::Careless, Style::Faultless}) {
            // Past 30 only multiples of 37 are left, and each is played in the one style whose
            // number is the remainder: 37 gives 1, 74 gives 2, 111 gives 3 and 148 gives 0.
            if (number > 30 && number / 37 % 4 != int(style)) continue;
            SCOPED_TRACE("level " + std::to_string(number) + ", style " + std::to_string(int(style)));
            playtest::Game game = player.Play(level, number, style, 1);
            EXPECT_EQ(game.Fault, "");
            if (!game.Won) continue;
            ++wins[style];
            // With 20 moves, one tap leaves 19, so a win must leave 18 at most.
            EXPECT_LT(game.MovesLeft, level.MoveCount - 1) << "won by the first tap";
        }
    }
    EXPECT_GT(wins[Style::Faultless], wins[Style::Random]) << "the levels ask for no thought";
}

}  // namespace
