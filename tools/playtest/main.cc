// Plays levels by itself and tells how often they are won: playtest [--games N] [--seed N] [--moves N] LEVEL.txt...
// With --moves they have so many, and it tells how many games are won after 10, 12, 14...: their limit is read off
// that. Without levels it plays boards made by chance, with a player who often breaks off. Ends with 1 when a board got
// stuck or something still held it at the end.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <vector>

#include "game/core/Numbers.h"
#include "game/levelfile/LevelSource.h"
#include "tools/playtest/AutoPlayer.h"
#include "tools/playtest/RandomBoards.h"

namespace {

/// Of playtest::Style.
constexpr const char* Names[] = {"random", "greedy", "careless", "faultless"};

struct Options {
    int games = 100;
    int moves = 0;  ///< 0: as many as the level gives
    unsigned seed = 1;
    std::vector<std::string> levels;
};

Options Read(const std::vector<std::string>& words)
{
    Options options;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& name = words[i];
        if (!name.starts_with("--")) {
            options.levels.push_back(name);
            continue;
        }
        auto number = ++i < words.size() ? game::ReadInt(words[i]) : std::nullopt;
        if (!number || *number < 1 || (name != "--games" && name != "--seed" && name != "--moves"))
            throw std::runtime_error("usage: playtest [--games N] [--seed N] [--moves N] LEVEL.txt...");
        if (name == "--games")
            options.games = *number;
        else if (name == "--moves")
            options.moves = *number;
        else
            options.seed = unsigned(*number);
    }
    return options;
}

/// What came of a level in the hands of one kind of player.
struct Tally {
    int won = 0, quickest = 0;  ///< quickest: most moves left in a won game
    double movesLeft = 0, stars = 0;
    std::vector<int> scores;  ///< of the won games

    void Add(const playtest::Game& game)
    {
        if (!game.Won) return;
        ++won;
        quickest = std::max(quickest, game.MovesLeft);
        movesLeft += game.MovesLeft;
        stars += game.Stars;
        scores.push_back(game.Score);
    }
    /// The score that the given part of the won games stayed below.
    int ScoreAt(double part)
    {
        if (scores.empty()) return 0;
        std::ranges::sort(scores);
        return scores[std::size_t(part * double(scores.size() - 1))];
    }
};

game::LevelMetaData ReadLevel(const std::string& path)
{
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot read " + path);
    return game::ParseLevelSource(std::string(std::istreambuf_iterator<char>(file), {}), path);
}

/// How many of the games, in percent, each kind of player has won after so many moves.
void PrintCurve(const std::string& title, const std::vector<int> (&needed)[std::size(Names)], const Options& options)
{
    constexpr int First = 10, Step = 2;
    std::printf("%-24s", title.c_str());
    for (int moves = First; moves <= options.moves; moves += Step)
        std::printf("%5d", moves);
    for (std::size_t style = 0; style < std::size(Names); ++style) {
        std::printf("\n%24s", Names[style]);
        for (int moves = First; moves <= options.moves; moves += Step) {
            auto won = std::ranges::count_if(needed[style], [=](int needs) { return needs <= moves; });
            std::printf("%4.0f%%", 100 * double(won) / options.games);
        }
    }
    std::printf("\n");
}

/// Prints the level's line, and one for each fault; gives how many there were.
int PlayLevel(playtest::AutoPlayer& player, const std::string& path, const Options& options)
{
    game::LevelMetaData level = ReadLevel(path);
    if (options.moves > 0) level.MoveCount = options.moves;
    const std::string title = std::filesystem::path(path).stem();
    const int number = std::max(1, game::ParseInt(title));
    int faults = 0;
    Tally tallies[std::size(Names)];
    std::vector<int> needed[std::size(Names)];  // moves of the won games
    for (int style = 0; style < int(std::size(Names)); ++style)
        for (unsigned seed = options.seed; seed < options.seed + unsigned(options.games); ++seed) {
            playtest::Game game = player.Play(level, number, playtest::Style(style), seed);
            tallies[style].Add(game);
            if (game.Won) needed[style].push_back(level.MoveCount - game.MovesLeft);
            if (game.Fault.empty()) continue;
            ++faults;
            std::printf("%s, seed %u, %s player: %s\n", path.c_str(), seed, Names[style], game.Fault.c_str());
        }
    if (options.moves > 0) {
        PrintCurve(title + " " + level.Name, needed, options);
        return faults;
    }
    auto& [random, greedy, careless, faultless] = tallies;
    const double won = std::max(1, careless.won), games = options.games;
    const int quickest = std::max({random.quickest, greedy.quickest, careless.quickest, faultless.quickest});
    std::printf("%-24s %6.0f%% %6.0f%% %8.0f%% %8.0f%% %7.1f of %d %7d %6.1f   %d %d %d\n",
                (title + " " + level.Name).c_str(), 100 * random.won / games, 100 * greedy.won / games,
                100 * careless.won / games, 100 * faultless.won / games, careless.movesLeft / won, level.MoveCount,
                level.MoveCount - quickest, careless.stars / won, careless.ScoreAt(0.05), careless.ScoreAt(0.5),
                careless.ScoreAt(0.85));
    std::fflush(stdout);
    return faults;
}

}  // namespace

int main(int count, char** words)
try {
    const Options options = Read({words + 1, words + count});
    const auto start = std::chrono::steady_clock::now();
    playtest::AutoPlayer player;
    player.LeavesWhenWon = options.moves > 0;
    int faults = 0;
    std::size_t played = std::size_t(options.games);
    if (options.levels.empty()) {
        faults = playtest::PlayRandomBoards(player, options.games, options.seed);
    } else {
        if (options.moves == 0)
            std::puts(
                "level                     random  greedy  careless faultless moves left  fewest  stars   scores that "
                "5, 50, 85 % "
                "stay below");
        for (const std::string& path : options.levels)
            faults += PlayLevel(player, path, options);
        played *= options.levels.size() * std::size(Names);
    }
    const double minutes = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / 60;
    std::printf("%zu games, %.0f a minute, %d faults\n", played, double(played) / minutes, faults);
    return faults > 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
}
