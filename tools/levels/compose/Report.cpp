#include "tools/levels/compose/Report.h"

#include <algorithm>
#include <cstdio>

#include "tools/levels/compose/Curve.h"
#include "tools/levels/compose/Schedule.h"
#include "tools/levels/compose/Workers.h"

namespace compose {

namespace {

using playtest::Style;

constexpr int LongGame = 100;
/// By style. They are told in percent, so that few are enough for a land.
constexpr int Games[] = {4, 4, 12, 6};
constexpr double AlmostAll = 0.8;

/// What became of a level: wins by style, then the games that even 100 moves didn't win.
std::vector<float> PlayLevel(game::LevelMetaData level, int number, playtest::AutoPlayer& player)
{
    player.LeavesWhenWon = true;
    const int moves = level.MoveCount;
    std::vector<float> results;
    int never = 0;
    for (Style style : {Style::Random, Style::Largest, Style::Careless, Style::Faultless}) {
        const bool plans = style == Style::Careless || style == Style::Faultless;
        level.MoveCount = plans ? LongGame : moves;
        int won = 0;
        for (int game = 0; game < Games[int(style)]; ++game) {
            playtest::Game played = player.Play(level, number, style, 20000 + unsigned(game));
            won += played.Won && level.MoveCount - played.MovesLeft <= moves;
            never += style == Style::Faultless && !played.Won;
        }
        results.push_back(float(won) / float(Games[int(style)]));
    }
    results.push_back(float(never));
    return results;
}

/// What isn't a plain cube, cell by cell.
std::vector<int> PictureOf(const game::LevelMetaData& level)
{
    std::vector<int> picture;
    for (const game::CellMetaData& cell : level.CellList) {
        const int tile = cell.TiledObject.Id, marks = int(cell.TiledObject.Properties.size());
        const bool isCube = (tile >= 1 && tile <= 6) || tile == 21;
        picture.push_back((isCube ? 21 : tile) + 1000 * (marks + 10 * cell.BubbleCount + 100 * cell.CellItemId));
    }
    return picture;
}

}  // namespace

std::vector<std::pair<int, int>> FindTwins(const std::map<int, game::LevelMetaData>& levels)
{
    std::map<int, std::vector<int>> pictures;
    for (const auto& [number, level] : levels)
        pictures[number] = PictureOf(level);
    std::vector<std::pair<int, int>> twins;
    for (auto one = pictures.begin(); one != pictures.end(); ++one)
        for (auto other = std::next(one); other != pictures.end() && other->first <= one->first + Schedule::Apart;
             ++other) {
            if (one->second.size() != other->second.size() ||
                levels.at(one->first).Width != levels.at(other->first).Width)
                continue;
            int same = 0, told = 0;
            for (std::size_t i = 0; i < one->second.size(); ++i) {
                const int a = one->second[i], b = other->second[i];
                if (a == 21 && b == 21) continue;
                ++told, same += a == b;
            }
            if (told > 0 && same >= AlmostAll * told) twins.emplace_back(one->first, other->first);
        }
    return twins;
}

void PrintReport(const std::map<int, game::LevelMetaData>& levels, int processes)
{
    std::vector<int> numbers;
    for (const auto& [number, level] : levels)
        numbers.push_back(number);
    const auto results = Distribute(int(numbers.size()), processes, [&](int task, playtest::AutoPlayer& player) {
        const int number = numbers[std::size_t(task)];
        return PlayLevel(levels.at(number), number, player);
    });
    const auto twins = FindTwins(levels);

    std::puts("levels     kinds motifs  chance largest careless faultless  hardest    easiest");
    for (std::size_t from = 0, to; from < numbers.size(); from = to) {
        const game::LevelRange land = LandOf(numbers[from]);
        std::map<const Piece*, int> kinds;
        std::set<std::string> motifs;
        double wins[4] = {};
        std::size_t hardest = from, easiest = from;
        std::string never;
        for (to = from; to < numbers.size() && numbers[to] <= land.Last; ++to) {
            const game::LevelMetaData& level = levels.at(numbers[to]);
            for (const Piece* piece : PiecesIn(level))
                ++kinds[piece];
            motifs.insert(level.Name.substr(0, level.Name.find(':')));
            for (std::size_t style = 0; style < 4; ++style)
                wins[style] += results[to][style];
            if (results[to][2] < results[hardest][2]) hardest = to;
            if (results[to][2] > results[easiest][2]) easiest = to;
            if (results[to][4] > 0)
                never += " " + std::to_string(numbers[to]) + " (" + std::to_string(int(results[to][4])) + ")";
        }
        const double percent = 100. / double(to - from);
        std::printf("%4d-%-4d %6zu %6zu %6.0f%% %6.0f%% %7.0f%% %8.0f%%  %4d %3.0f%%  %4d %3.0f%%\n", land.First,
                    numbers[to - 1], kinds.size(), motifs.size(), percent * wins[0], percent * wins[1],
                    percent * wins[2], percent * wins[3], numbers[hardest], 100 * results[hardest][2], numbers[easiest],
                    100 * results[easiest][2]);
        std::string lacks, alike;
        for (const Piece& piece : Calendar())
            if (piece.FirstLevel < land.First && !kinds.contains(&piece)) lacks += " " + std::string(piece.Name);
        for (auto [one, other] : twins)
            if (one >= land.First && one <= land.Last) alike += " " + std::to_string(one) + "/" + std::to_string(other);
        for (auto [what, list] :
             {std::pair{"lacks:", &lacks}, {"near-twins:", &alike}, {"not won in 100 moves:", &never}})
            if (!list->empty()) std::printf("           %s%s\n", what, list->c_str());
    }
}

}  // namespace compose
