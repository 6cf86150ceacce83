#include "tools/levels/compose/Curve.h"

#include <algorithm>

#include "tools/levels/compose/Calendar.h"

namespace compose {

namespace {

constexpr int CannotBeLost = 10, LastLevel = 1800;
constexpr double Welcome = 0.8, Hard = 0.35, Highlight = 0.65, New = 0.75;
/// From the beginning of a land to its end; every fifth level is harder, and the one after it a breath.
constexpr double First = 0.75, Last = 0.45, Harder = 0.12, Breath = 0.12;
/// Added in the first level, and taken off in the last one.
constexpr double More = 0.1, Fewer = 0.05;

double InLand(int number)
{
    const game::LevelRange land = LandOf(number);
    const int fromStart = number - land.First, length = land.Last - land.First + 1;
    if (fromStart < 2) return Welcome;
    if (number == land.Last) return Highlight;
    if (number == land.Last - 1) return Hard;
    double wins = First - (First - Last) * fromStart / length;
    if (fromStart % 5 == 4) wins -= Harder;
    if (fromStart % 5 == 0) wins += Breath;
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
