// Composes levels: compose_levels FOLDER [--from N] [--to N] [--seed N] [--processes N]
// Lays out all boards in order, then tunes each by playing it. Sources whose first line doesn't say that they were
// composed are left as they are. The same seed gives the same files, whatever the number of processes.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <thread>

#include "game/core/Numbers.h"
#include "tools/levels/compose/Layout.h"
#include "tools/levels/compose/Tuning.h"

namespace {

/// Those before it are made by hand.
constexpr int FirstLevel = 51;
constexpr int MostLayouts = 25;

struct Options {
    std::filesystem::path folder;
    int from = FirstLevel, to = 1800, seed = 1, processes = int(std::thread::hardware_concurrency());
};

Options Read(const std::vector<std::string>& words)
{
    Options options;
    std::pair<std::string_view, int&> numbers[] = {
        {"--from", options.from}, {"--to", options.to}, {"--seed", options.seed}, {"--processes", options.processes}};
    for (std::size_t i = 0; i < words.size(); ++i) {
        auto option = std::ranges::find(numbers, words[i], &std::pair<std::string_view, int&>::first);
        if (option == std::end(numbers)) {
            options.folder = words[i];
            continue;
        }
        auto number = ++i < words.size() ? game::ReadInt(words[i]) : std::nullopt;
        if (!number || *number < 1) throw std::runtime_error(std::string(option->first) + " needs a number");
        option->second = *number;
    }
    if (options.folder.empty()) throw std::runtime_error("usage: compose_levels FOLDER [--from N] [--to N] [--seed N]");
    return options;
}

std::filesystem::path SourceOf(const Options& options, int number)
{
    std::string digits = std::to_string(number);
    return options.folder / (std::string(digits.size() < 3 ? 3 - digits.size() : 0, '0') + digits + ".txt");
}

bool MayWrite(const std::filesystem::path& source)
{
    std::ifstream file(source);
    std::string first;
    return !std::getline(file, first) || first.starts_with("# Composed");
}

/// False when no layout was good enough.
bool Compose(const Options& options, int number, const compose::Look& before, playtest::AutoPlayer& player)
{
    for (int attempt = 0; attempt < MostLayouts; ++attempt) {
        compose::Draft level = compose::LayOut(number, before, unsigned(options.seed), attempt).Level;
        if (!compose::Tune(level, number, player)) continue;
        std::ofstream(SourceOf(options, number)) << level.ToSource();
        return true;
    }
    std::fprintf(stderr, "level %d: no layout could be won as meant\n", number);
    return false;
}

}  // namespace

int main(int count, char** words)
try {
    const Options options = Read({words + 1, words + count});
    std::vector<compose::Look> looks(std::size_t(options.to) + 1);
    for (int number = FirstLevel; number <= options.to; ++number)
        looks[std::size_t(number)] =
            compose::LayOut(number, looks[std::size_t(number - 1)], unsigned(options.seed), 0).Seen;

    for (int process = 0; process < options.processes; ++process) {
        if (fork() != 0) continue;
        bool failed = false;
        playtest::AutoPlayer player;
        for (int number = std::max(options.from, FirstLevel) + process; number <= options.to;
             number += options.processes)
            if (MayWrite(SourceOf(options, number)))
                failed |= !Compose(options, number, looks[std::size_t(number - 1)], player);
        std::fflush(stderr);
        _exit(failed);
    }
    bool failed = false;
    for (int status; wait(&status) > 0;)
        failed |= status != 0;
    return failed;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
}
