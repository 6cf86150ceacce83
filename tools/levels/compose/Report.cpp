/*
 * Measures levels by letting the automatic player play them, and prints the outcome land by land,
 * then as a whole. Constructing a `Report` does the work: it looks for twins first, then hands the
 * playing to `Distribute`; printing only reads what came back. A row of `results` belongs to the
 * number at the same place in `numbers`, and `Result` names its columns. Twins are found by
 * turning boards into pictures that forget which pieces stand there and how far from the edges.
 */
#include "tools/levels/compose/Report.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <functional>

#include "game/levelfile/LevelFile.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "tools/levels/compose/Curve.h"
#include "tools/levels/compose/Schedule.h"
#include "tools/levels/compose/Workers.h"

namespace compose {

namespace {

using playtest::Style;

constexpr int EnoughMoves = 100;
/// By style. They are told in percent, so that few are enough for a land.
constexpr int Games[] = {4, 4, 12, 6};
constexpr double AlmostAll = 0.8;
constexpr std::size_t Side = game::MaxBoardSize;

/// What became of a level: wins by style, then the games that even 100 moves didn't win, and the share of taps that
/// brought nothing nearer.
enum Result { Random, Largest, Careless, Faultless, Unwinnable, InVain };

// `level` is a copy, since its `MoveCount` changes from style to style. The results must be pushed
// in the order of `Result`: four shares of wins, then a count of lost games, then a share of taps.
std::vector<float> PlayLevel(game::LevelMetaData level, int number, playtest::AutoPlayer& player)
{
    player.LeavesWhenWon = true;
    const int moves = level.MoveCount;
    std::vector<float> results;
    int never = 0, taps = 0, inVain = 0;
    for (Style style : {Style::Random, Style::Largest, Style::Careless, Style::Faultless}) {
        const bool plans = style == Style::Careless || style == Style::Faultless;
        // The planning styles get 100 moves so that one game answers two questions: whether the
        // level can be won at all, and whether its own moves are enough.
        level.MoveCount = plans ? EnoughMoves : moves;
        int won = 0;
        for (int game = 0; game < Games[int(style)]; ++game) {
            playtest::Game played = player.Play(level, number, style, 20000 + unsigned(game));
            // With 25 moves in the level, a careless game won with 70 of the 100 left took 30 and
            // doesn't count; with 75 left it does.
            won += played.Won && level.MoveCount - played.MovesLeft <= moves;
            never += style == Style::Faultless && !played.Won;
            if (style == Style::Careless) taps += played.Taps, inVain += played.InVain;
        }
        results.push_back(float(won) / float(Games[int(style)]));
    }
    results.push_back(float(never));
    results.push_back(float(inVain) / float(taps));
    return results;
}

/// What stands among the cubes, row by row from its lower left corner on: 1 for the first kind, and so on.
using Picture = std::array<int, Side * Side>;

// Kinds are numbered as they are met, so the same shape made of other pieces gives the same
// picture. The corner is the lowest row and the leftmost column with something in it, so the place
// on the board doesn't matter either. A turned board is read from its right edge, which numbers
// its kinds in that order, too.
Picture PictureOf(const game::LevelMetaData& level, bool isTurned)
{
    struct Spot {
        int X, Y, Kind;
    };
    std::vector<Spot> spots;
    std::map<int, int> kinds;
    int left = level.Width;
    for (int y = 0; y < level.BoardHeight(); ++y)
        for (int x = 0; x < level.Width; ++x) {
            const game::CellMetaData& cell = level.CellAt(isTurned ? level.Width - 1 - x : x, y);
            const game::TiledObjectMetaData& tile = cell.TiledObject;
            const bool isCube = tile.Id <= 6 || tile.Id == 21;
            const int type = isCube ? 0 : int(game::TiledToItemType::MadeBy(game::TiledEditorId(tile.Id)));
            // Two properties and a bubble make 12, with a cell item 112: the same piece in another
            // state is another kind, and a cube with any mark is no longer a plain one.
            const int marks = int(tile.Properties.size()) + 10 * (cell.BubbleCount > 0) + 100 * (cell.CellItemId > 0);
            if (isCube && marks == 0) continue;
            // `emplace` leaves a known kind its number. A new one gets the next, from 1 on,
            // because 0 means that nothing stands there.
            const int kind = kinds.emplace(type + 1000 * marks, kinds.size() + 1).first->second;
            spots.push_back({x, y, kind});
            left = std::min(left, x);
        }
    Picture picture{};
    // Rows were read upwards, so the first spot lies in the lowest row and no difference is
    // negative. Without spots the loop doesn't run, and `spots[0]` isn't touched.
    for (const Spot& spot : spots)
        picture[std::size_t(spot.Y - spots[0].Y) * Side + std::size_t(spot.X - left)] = spot.Kind;
    return picture;
}

bool AreAlike(const Picture& one, const Picture& other)
{
    // Places empty in both don't count, or the bare rest of the board would make small pictures
    // alike. Of 10 places told, 8 must agree. Two empty pictures are not alike.
    int same = 0, told = 0;
    for (std::size_t i = 0; i < one.size(); ++i)
        if (one[i] || other[i]) ++told, same += one[i] == other[i];
    return told > 0 && same >= AlmostAll * told;
}

/// `rest` tells how many levels before a level must have other pictures.
std::vector<std::pair<int, int>> FindTwins(const std::map<int, game::LevelMetaData>& levels,
                                           const std::function<int(int number)>& rest)
{
    std::map<int, Picture> pictures;
    std::vector<std::pair<int, int>> twins;
    for (const auto& [number, level] : levels) {
        const Picture picture = PictureOf(level, false), turned = PictureOf(level, true);
        // Only lower numbers are in `pictures`, and the level itself joins after the search, so a
        // pair has the earlier one first. With a rest of 15, level 60 is compared with those from
        // 45 on.
        for (auto one = pictures.lower_bound(number - rest(number)); one != pictures.end(); ++one)
            if (AreAlike(one->second, picture) || AreAlike(one->second, turned)) twins.emplace_back(one->first, number);
        pictures[number] = picture;
    }
    return twins;
}

class Report {
public:
    Report(const std::map<int, game::LevelMetaData>& levels, const std::vector<Motif>& motifs, int processes)
        : levels(levels), twins(FindTwins(levels, motifs))
    {
        for (const auto& [number, level] : levels)
            numbers.push_back(number);
        // A task is a place in `numbers`, which must be complete by now.
        results = Distribute(int(numbers.size()), processes, [&](int task, playtest::AutoPlayer& player) {
            const int number = numbers[std::size_t(task)];
            return PlayLevel(levels.at(number), number, player);
        });
    }

    void Print() const
    {
        std::puts("levels     kinds motifs  chance largest careless faultless  hardest    easiest");
        for (std::size_t from = 0; from < numbers.size();)
            from = PrintLand(from);
        PrintWhole();
    }

private:
    /// From that level on. Gives the place of the next land's first one.
    std::size_t PrintLand(std::size_t from) const
    {
        const game::LevelRange land = LandOf(numbers[from]);
        std::map<const Piece*, int> kinds;
        std::set<std::string> motifs;
        double wins[4] = {};
        std::size_t hardest = from, easiest = from, to = from;
        std::string never;
        for (; to < numbers.size() && numbers[to] <= land.Last; ++to) {
            const game::LevelMetaData& level = levels.at(numbers[to]);
            for (const Piece* piece : PiecesIn(level))
                ++kinds[piece];
            motifs.insert(level.Name.substr(0, level.Name.find(':')));
            for (std::size_t style = 0; style < 4; ++style)
                wins[style] += results[to][style];
            // Of equals the earliest is kept, here and for the easiest.
            if (results[to][Careless] < results[hardest][Careless]) hardest = to;
            if (results[to][Careless] > results[easiest][Careless]) easiest = to;
            if (results[to][Unwinnable] > 0)
                never += " " + std::to_string(numbers[to]) + " (" + std::to_string(int(results[to][Unwinnable])) + ")";
        }
        // `wins` holds sums of shares: 13 over 20 levels gives 65%.
        const double percent = 100. / double(to - from);
        std::printf("%4d-%-4d %6zu %6zu %6.0f%% %6.0f%% %7.0f%% %8.0f%%  %4d %3.0f%%  %4d %3.0f%%\n", land.First,
                    numbers[to - 1], kinds.size(), motifs.size(), percent * wins[0], percent * wins[1],
                    percent * wins[2], percent * wins[3], numbers[hardest], 100 * results[hardest][Careless],
                    numbers[easiest], 100 * results[easiest][Careless]);
        std::string lacks, alike;
        // Pieces that the land itself introduces are not told as lacking. They are compared by
        // address, so `PiecesIn` has to point into the calendar.
        for (const Piece& piece : Calendar())
            if (piece.FirstLevel < land.First && !kinds.contains(&piece)) lacks += " " + std::string(piece.Name);
        // A pair that reaches over two lands is told once, in that of its earlier level.
        for (auto [one, other] : twins)
            if (one >= land.First && one <= land.Last) alike += " " + std::to_string(one) + "/" + std::to_string(other);
        for (auto [what, list] :
             {std::pair{"lacks:", &lacks}, {"near-twins:", &alike}, {"not won in 100 moves:", &never}})
            if (!list->empty()) std::printf("           %s%s\n", what, list->c_str());
        return to;
    }

    /// What tires a player, in all the levels.
    void PrintWhole() const
    {
        constexpr int NotForgotten = 100, Parts = 10;
        // A set, because a level may resemble several before it and still counts once.
        std::set<int> repeats;
        for (auto [one, other] : FindTwins(levels, [](int) { return NotForgotten; }))
            repeats.insert(other);
        double inVain = 0, wins[Parts] = {};
        int counts[Parts] = {};
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            inVain += results[i][InVain];
            const game::LevelRange land = LandOf(numbers[i]);
            // In a land from 101 to 150, level 127 gives 26 * 10 / 50 = 5 and the last one 490 /
            // 50 = 9, so the index stays below `Parts`.
            const int part = (numbers[i] - land.First) * Parts / (land.Last - land.First + 1);
            wins[part] += results[i][Careless];
            ++counts[part];
        }
        const double percent = 100. / double(numbers.size());
        std::printf("\nRepeat a picture of the %d levels before: %.1f%%\n", NotForgotten,
                    percent * double(repeats.size()));
        std::printf("Taps that bring nothing nearer: %.1f%%\nCareless wins by tenths of a land:", percent * inVain);
        // A tenth without levels prints 0% instead of dividing by zero.
        for (int part = 0; part < Parts; ++part)
            std::printf(" %.0f%%", 100 * wins[part] / std::max(1, counts[part]));
        std::puts("");
    }

    // Not owned: the map must outlive the report.
    const std::map<int, game::LevelMetaData>& levels;
    std::vector<std::pair<int, int>> twins;
    // Ascending, as the map gives them. `PrintLand` needs that to find a land's levels in one run.
    std::vector<int> numbers;
    std::vector<std::vector<float>> results;
};

}  // namespace

std::vector<std::pair<int, int>> FindTwins(const std::map<int, game::LevelMetaData>& levels,
                                           const std::vector<Motif>& motifs)
{
    // The rest depends on the pictures known at that level, so early levels are compared with
    // fewer before them.
    return FindTwins(levels, [&](int number) { return PicturesRest(motifs, number); });
}

void PrintReport(const std::map<int, game::LevelMetaData>& levels, const std::vector<Motif>& motifs, int processes)
{
    Report(levels, motifs, processes).Print();
}

}  // namespace compose
