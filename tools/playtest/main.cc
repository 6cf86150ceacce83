// Plays levels by itself and tells how often they are won: playtest [--games N] [--seed N] LEVEL.txt...
// Without levels it plays boards made by chance, with a player who often breaks off.
// Ends with 1 when a board got stuck or something still held it at the end.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "game/levelfile/LevelSource.h"
#include "tools/playtest/AutoPlayer.h"
#include "tools/playtest/RandomBoards.h"

namespace {

struct Tally {
    int games = 0, won = 0, faults = 0;
    double movesLeft = 0, stars = 0, score = 0;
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
        std::printf("%-32s %8s %8s   moves left, stars, score of the greedy player\n", "level", "random", "greedy");
        for (const std::string& file : files) {
            game::LevelMetaData level = ReadLevel(file);
            int number = std::max(1, std::atoi(std::filesystem::path(file).stem().c_str()));
            Tally tallies[2];
            for (int style = 0; style < 2; ++style)
                for (int i = 0; i < games; ++i, ++played) {
                    playtest::Game game = player.Play(level, number, playtest::Style(style), seed + unsigned(i));
                    Tally& tally = tallies[style];
                    ++tally.games;
                    tally.won += game.Won;
                    tally.movesLeft += game.Won ? game.MovesLeft : 0;
                    tally.stars += game.Won ? game.Stars : 0;
                    tally.score += game.Won ? game.Score : 0;
                    if (game.Fault.empty()) continue;
                    ++faults;
                    std::printf("%s, seed %u, %s player: %s\n", file.c_str(), seed + unsigned(i),
                                style ? "greedy" : "random", game.Fault.c_str());
                }
            const Tally& greedy = tallies[1];
            double won = std::max(1, greedy.won);
            std::printf("%-32s %7.0f%% %7.0f%%   %.1f  %.1f  %.0f\n",
                        (std::filesystem::path(file).stem().string() + " " + level.Name).c_str(),
                        100. * tallies[0].won / games, 100. * greedy.won / games, greedy.movesLeft / won,
                        greedy.stars / won, greedy.score / won);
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
