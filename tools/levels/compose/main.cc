// Composes levels: compose_levels FOLDER [--from N] [--to N] [--seed N] [--processes N]
// Chooses a motif and its pieces for each level, and tunes it by playing. Sources whose first line doesn't say that
// they were composed are left as they are. The same seed gives the same files, whatever the number of processes. With
// --from and --to the others stay, and these keep their motifs and pieces as long as they work: to get another level,
// delete the old one first. With --report it changes nothing, but plays them all and tells how the lands are.
#include <cstdio>
#include <fstream>
#include <iostream>
#include <iterator>
#include <thread>

#include "game/core/Numbers.h"
#include "game/levelfile/LevelSource.h"
#include "tools/levels/compose/Report.h"
#include "tools/levels/compose/Schedule.h"
#include "tools/levels/compose/Tuning.h"
#include "tools/levels/compose/Workers.h"

namespace {

using compose::Cast;

constexpr int LastLevel = 1800;
/// Times that a level may get another motif.
constexpr int MostRounds = 40;
/// Until then come those that could fill what a land lacks, and those that look like another.
constexpr int RoundsToComplete = 25;
/// From the wanted share of wins; more with each round, since the best motifs are gone.
constexpr double MostOff = 0.066, MoreEachRound = 0.006;

struct Options {
    std::filesystem::path folder;
    int from = 1, to = LastLevel, seed = 1, processes = int(std::thread::hardware_concurrency());
    bool onlyReports = false;
};

Options Read(const std::vector<std::string>& words)
{
    Options options;
    std::pair<std::string_view, int&> numbers[] = {
        {"--from", options.from}, {"--to", options.to}, {"--seed", options.seed}, {"--processes", options.processes}};
    for (std::size_t i = 0; i < words.size(); ++i) {
        auto option = std::ranges::find(numbers, words[i], &std::pair<std::string_view, int&>::first);
        if (words[i] == "--report") {
            options.onlyReports = true;
        } else if (option == std::end(numbers)) {
            options.folder = words[i];
        } else {
            auto number = ++i < words.size() ? game::ReadInt(words[i]) : std::nullopt;
            if (!number || *number < 1) throw std::runtime_error(std::string(option->first) + " needs a number");
            option->second = *number;
        }
    }
    if (options.folder.empty())
        throw std::runtime_error(
            "usage: compose_levels FOLDER [--from N] [--to N] [--seed N] [--processes N] [--report]");
    return options;
}

std::filesystem::path SourceOf(const Options& options, int number)
{
    std::string digits = std::to_string(number);
    return options.folder / (std::string(digits.size() < 3 ? 3 - digits.size() : 0, '0') + digits + ".txt");
}

/// Without `withDue`, those that are to be made anew are missing.
std::map<int, game::LevelMetaData> ReadLevels(const Options& options, bool withDue)
{
    std::map<int, game::LevelMetaData> levels;
    for (int number = 1; number <= LastLevel; ++number) {
        std::ifstream file(SourceOf(options, number));
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        const bool isDue = number >= options.from && number <= options.to;
        if (text.empty() || (isDue && !withDue && text.starts_with("# Composed"))) continue;
        levels[number] = game::ParseLevelSource(text, SourceOf(options, number).string());
    }
    return levels;
}

int Compose(const Options& options)
{
    const std::vector<compose::Motif> motifs = compose::ReadMotifs(options.folder / "../motifs");
    const std::map<int, game::LevelMetaData> kept = ReadLevels(options, false);
    compose::Schedule schedule(motifs, unsigned(options.seed));
    std::map<int, const compose::Piece*> due;  // and what it must have
    for (int number = 1; number <= LastLevel; ++number)
        if (auto level = kept.find(number); level != kept.end())
            schedule.Keep(number, level->second);
        else if (number >= options.from && number <= options.to)
            due[number] = nullptr;

    std::map<int, game::LevelMetaData> old;
    if (options.from > 1 || options.to < LastLevel) old = ReadLevels(options, true);

    for (int round = old.empty(); round <= MostRounds && !due.empty(); ++round) {
        std::vector<std::pair<int, Cast>> tasks;
        for (auto [number, wanted] : due)
            if (auto cast = round > 0           ? schedule.Choose(number, wanted)
                            : old.count(number) ? schedule.Recall(number, old[number].Name)
                                                : std::nullopt)
                tasks.emplace_back(number, *cast);
        const double mostOff = MostOff + MoreEachRound * (round > 0 ? round : MostRounds);
        const auto made = compose::Distribute(
            int(tasks.size()), options.processes, [&](int task, playtest::AutoPlayer& player) -> std::vector<float> {
                const auto& [number, cast] = tasks[std::size_t(task)];
                const auto seed = unsigned(options.seed) * 7919u + unsigned(number) * 104729u;
                const auto level = compose::Tune(cast, number, mostOff, seed, player);
                if (level) std::ofstream(SourceOf(options, number)) << level->ToSource();
                return {float(level.has_value())};
            });
        for (std::size_t task = 0; task < tasks.size(); ++task)
            if (const auto& [number, cast] = tasks[task]; made[task].empty() || made[task][0] == 0) {
                std::fprintf(stderr, "level %d: no %s\n", number, cast.Name().c_str());
                schedule.Refuse(number);
            }
        std::erase_if(due, [&](const auto& level) { return schedule.Has(level.first); });
        std::fprintf(stderr, "round %d: %zu tried, %zu left\n", round, tasks.size(), due.size());
        if (round > RoundsToComplete) continue;
        due.merge(schedule.Replaceable(options.from, options.to, round));
        std::map<int, game::LevelMetaData> levels = ReadLevels(options, true);
        std::erase_if(levels, [&](const auto& level) { return !schedule.Has(level.first); });  // still the old ones
        for (auto [one, other] : compose::FindTwins(levels, motifs))
            if (schedule.IsSpare(other)) due.emplace(other, nullptr);
    }
    for (auto [number, wanted] : due)
        std::fprintf(stderr, "level %d: nothing could be won as meant\n", number);
    return !due.empty();
}

}  // namespace

int main(int count, char** words)
try {
    const Options options = Read({words + 1, words + count});
    if (!options.onlyReports) return Compose(options);
    std::map<int, game::LevelMetaData> levels = ReadLevels(options, true);
    std::erase_if(levels, [&](const auto& level) { return level.first < options.from || level.first > options.to; });
    compose::PrintReport(levels, compose::ReadMotifs(options.folder / "../motifs"), options.processes);
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
}
