#include "tools/levels/compose/Curve.h"

#include <algorithm>
#include <iterator>

#include "tools/levels/compose/Calendar.h"

namespace compose {

namespace {

constexpr int CannotBeLost = 10, LastLevel = 1800;
constexpr double Welcome = 0.8, Hard = 0.35, Highlight = 0.65, New = 0.75;
constexpr double Waves[] = {0.65, 0.6, 0.55, 0.7, 0.5};
/// Added in the first level, and taken off in the last one.
constexpr double More = 0.1, Fewer = 0.05;

double InLand(int number)
{
    const game::LevelRange land = LandOf(number);
    const int fromStart = number - land.First, length = land.Last - land.First + 1;
    if (fromStart < 2) return Welcome;
    if (number == land.Last) return Highlight;
    if (number == land.Last - 1 || fromStart == length * 3 / 5) return Hard;
    const double wins = Waves[std::size_t(fromStart) % std::size(Waves)];
    for (const Piece& piece : Calendar())
        if (number >= piece.FirstLevel && number < piece.FirstLevel + 3) return std::max(wins, New);
    return wins;
}

}  // namespace

game::LevelRange LandOf(int number)
{
    const game::LevelRange last = game::Episodes::Levels(game::Episodes::Count);
    if (number <= last.Last) return game::Episodes::Levels(game::Episodes::OfLevel(number));
    const int length = last.Last - last.First + 1;
    const int first = last.First + (number - last.First) / length * length;
    return {first, first + length - 1};
}

double WantedWins(int number)
{
    if (number <= CannotBeLost) return 0.97;
    return InLand(number) + More - (More + Fewer) * number / LastLevel;
}

}  // namespace compose
