// Plays levels by itself and tells how often they are won: playtest [--games N] [--seed N] LEVEL.txt...
// Without levels it plays boards made by chance, with a player who often breaks off.
// Ends with 1 when a board got stuck or something still held it at the end.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <vector>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "game/levelfile/LevelSource.h"
#include "tools/playtest/AutoPlayer.h"
#include "tools/playtest/RandomBoards.h"

namespace {

/// Of playtest::Style.
constexpr const char* Names[] = {"random", "greedy", "careful"};

struct Tally {
    int games = 0, won = 0, quickest = 0;  ///< quickest: most moves left in a won game
    double movesLeft = 0, stars = 0;
    std::vector<int> scores;  ///< of the won games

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
    std::ifstream in(path);
    if (!in) throw std::runtime_error("cannot read " + path);
    std::stringstream text;
    text << in.rdbuf();
    return game::ParseLevelSource(text.str(), path);
}

}  // namespace

int main(int argc, char** argv)
try {
    int games = 100;
    unsigned seed = 1;
    std::vector<std::string> files;
    for (int i = 1; i < argc; ++i) {
        if (!std::strcmp(argv[i], "--games") && i + 1 < argc)
            games = std::atoi(argv[++i]);
        else if (!std::strcmp(argv[i], "--seed") && i + 1 < argc)
            seed = unsigned(std::atoi(argv[++i]));
        else
            files.push_back(argv[i]);
    }
    engine::Log::SetConsole(false);
    std::string home = (std::filesystem::temp_directory_path() / "playtest-XXXXXX").string();
    if (!mkdtemp(home.data())) throw std::runtime_error("no place for a home folder");
    int played = 0, faults = 0;
    auto start = std::chrono::steady_clock::now();
    {
        playtest::AutoPlayer player(home);
        if (files.empty()) {
            faults = playtest::PlayRandomBoards(player, games, seed);
            played = games;
        }
        std::puts(
            "level                     random  greedy  careful moves left  fewest  stars   scores that 5, 50, 85 % "
            "stay below");
        for (const std::string& file : files) {
            game::LevelMetaData level = ReadLevel(file);
            int number = std::max(1, std::atoi(std::filesystem::path(file).stem().c_str()));
            Tally tallies[3];
            for (int style = 0; style < 3; ++style)
                for (int i = 0; i < games; ++i, ++played) {
                    playtest::Game game = player.Play(level, number, playtest::Style(style), seed + unsigned(i));
                    Tally& tally = tallies[style];
                    ++tally.games;
                    if (game.Won) {
                        ++tally.won;
                        tally.quickest = std::max(tally.quickest, game.MovesLeft);
                        tally.movesLeft += game.MovesLeft;
                        tally.stars += game.Stars;
                        tally.scores.push_back(game.Score);
                    }
                    if (game.Fault.empty()) continue;
                    ++faults;
                    std::printf("%s, seed %u, %s player: %s\n", file.c_str(), seed + unsigned(i), Names[style],
                                game.Fault.c_str());
                }
            Tally& careful = tallies[2];
            double won = std::max(1, careful.won);
            std::string title = std::filesystem::path(file).stem().string() + " " + level.Name;
            std::printf("%-24s %6.0f%% %6.0f%% %7.0f%% %7.1f of %d %7d %6.1f   %d %d %d\n", title.c_str(),
                        100. * tallies[0].won / games, 100. * tallies[1].won / games, 100. * careful.won / games,
                        careful.movesLeft / won, level.MoveCount,
                        level.MoveCount - std::max({tallies[0].quickest, tallies[1].quickest, careful.quickest}),
                        careful.stars / won, careful.ScoreAt(0.05), careful.ScoreAt(0.5), careful.ScoreAt(0.85));
            std::fflush(stdout);
        }
    }
    double minutes = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / 60;
    std::printf("%d games, %.0f a minute, %d faults\n", played, played / minutes, faults);
    std::filesystem::remove_all(home);
    return faults > 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
}
