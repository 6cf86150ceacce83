#include "tools/levels/compose/Tuning.h"

#include <algorithm>
#include <cmath>

#include "game/levelfile/rules/GoalKind.h"
#include "tools/levels/compose/Curve.h"
#include "tools/levels/compose/Gravity.h"
#include "tools/levels/compose/Layout.h"

namespace compose {

namespace {

constexpr int FewestMoves = 18, MostMoves = 32, LongGame = 70, NeverWon = 1000;
constexpr int MostLayouts = 9;
/// So few games tell whether a layout is worth more of them.
constexpr int FirstGames = 6, SomeGames = 14, AllGames = 40, FullGames = 15;
/// Cells that new cubes come to from the first move on.
constexpr int LeastRefilled = 33;
/// The slowest tenth of the games against the middle one, and those that must be won at all, in `LongGame` moves.
constexpr double MostLuck = 2, MustBeWon = 0.98;
/// Of a star on the score bar, against all of it.
constexpr double StarWidth = 0.13;
/// From the wanted share of wins: near enough to look no further, and too far to play on.
constexpr double Near = 0.066, FarOff = 0.2;
/// Of the taps, those that bring nothing nearer.
constexpr double MostInVain = 0.3;

/// Machines are asked for a part of what they give in so many moves of a few games: more with each step of hardness.
constexpr int MachineGames = 5, MachineMoves = 24, Plenty = 99;
constexpr double LeastPart = 0.5, MorePart = 0.06;

enum class Verdict { Fits, TooHard, TooEasy, NoGood };

class Trial {
public:
    Trial(Draft& level, int number, playtest::AutoPlayer& player) : level(level), number(number), player(player) {}

    /// Asks for as much as this board lets a player get out of its machines. False if it gets stuck.
    bool AskMachines(Hardness hardness)
    {
        if (std::ranges::none_of(level.Goals, &DraftGoal::IsEndless)) return true;
        Draft endless = level;
        endless.Moves = MachineMoves;
        for (DraftGoal& goal : endless.Goals)
            if (goal.IsEndless) goal.Count = Plenty;
        player.LeavesWhenWon = true;
        const game::LevelMetaData data = endless.ToLevel();
        std::vector<playtest::Game> games;
        for (int game = 0; game < MachineGames; ++game)
            if (!games.emplace_back(Play(data, AllGames + FullGames + game)).Fault.empty()) return false;
        for (DraftGoal& goal : level.Goals) {
            if (!goal.IsEndless) continue;
            const game::ItemType type = game::GoalKind::OfName(goal.Name).Type;
            std::ranges::sort(games, {}, [type](playtest::Game& game) { return game.GoalsLeft[type]; });
            const int given = Plenty - games[MachineGames / 2].GoalsLeft[type];
            goal.Count = std::max(goal.Count, int((LeastPart + MorePart * hardness.Step) * given));
        }
        return true;
    }

    Verdict Judge()
    {
        level.Moves = LongGame;
        const game::LevelMetaData data = level.ToLevel();
        if (Gravity(data).CountRefilled() < LeastRefilled) return Verdict::TooHard;
        player.LeavesWhenWon = true;
        if (!PlayUpTo(data, FirstGames) || presents > FirstGames / 2) return Verdict::NoGood;
        if (NeededBy(0.5) > MostMoves + 6) return Verdict::TooHard;
        if (NeededBy(0.5) < FewestMoves - 8) return Verdict::TooEasy;
        if (!PlayUpTo(data, SomeGames)) return Verdict::NoGood;
        if (WinsAfter(MostMoves) < WantedWins(number) - FarOff) return Verdict::TooHard;
        if (WinsAfter(FewestMoves) > WantedWins(number) + FarOff) return Verdict::TooEasy;
        if (!PlayUpTo(data, AllGames)) return Verdict::NoGood;
        return ChooseMoves();
    }

    /// The whole game with its finale, for the scores.
    bool ChooseStars()
    {
        player.LeavesWhenWon = false;
        const game::LevelMetaData data = level.ToLevel();
        std::vector<int> scores;
        for (int game = 0; game < FullGames; ++game) {
            playtest::Game played = Play(data, AllGames + game);
            if (!played.Fault.empty()) return false;
            if (played.Won) scores.push_back(played.Score);
        }
        if (scores.size() < 4) return false;
        std::ranges::sort(scores);
        int last = 0;
        for (std::size_t star = 0; star < 3; ++star) {
            static constexpr double Shares[] = {0.05, 0.5, 0.85};
            int score = scores[std::size_t(Shares[star] * double(scores.size() - 1))] / 100 * 100;
            last = level.Stars[star] = std::max(score, last + 500);
        }
        // On the score bar they stand side by side.
        for (std::size_t star = 2; star-- > 0;)
            level.Stars[star] =
                std::min(level.Stars[star], (level.Stars[star + 1] - int(StarWidth * last)) / 100 * 100);
        return true;
    }

    /// From the wanted share of wins. 1 for what can't be used at all.
    double Off() const { return off; }

private:
    /// No two levels have the same luck.
    playtest::Game Play(const game::LevelMetaData& data, int game)
    {
        return player.Play(data, number, playtest::Style::Careless, unsigned(1000 * number + game));
    }

    bool PlayUpTo(const game::LevelMetaData& data, int games)
    {
        for (int game = int(needed.size()); game < games; ++game) {
            playtest::Game played = Play(data, game);
            if (!played.Fault.empty()) return false;
            needed.push_back(played.Won ? LongGame - played.MovesLeft : NeverWon);
            presents += played.LargestAtStart >= 9;
            taps += played.Taps, inVain += played.InVain;
        }
        std::ranges::sort(needed);
        return true;
    }

    int NeededBy(double share) const { return needed[std::size_t(share * double(needed.size() - 1))]; }
    double WinsAfter(int moves) const
    {
        return double(std::ranges::upper_bound(needed, moves) - needed.begin()) / double(needed.size());
    }

    Verdict ChooseMoves()
    {
        const double wanted = WantedWins(number);
        auto offAfter = [&](int moves) { return std::abs(WinsAfter(moves) - wanted); };
        level.Moves = FewestMoves;
        for (int moves = FewestMoves; moves <= MostMoves; ++moves)
            if (offAfter(moves) < offAfter(level.Moves)) level.Moves = moves;
        const bool isGood = NeededBy(0.9) <= MostLuck * NeededBy(0.5) && NeededBy(MustBeWon) != NeverWon &&
                            inVain <= MostInVain * taps;
        if (isGood) off = offAfter(level.Moves);
        if (offAfter(level.Moves) <= Near) return isGood ? Verdict::Fits : Verdict::NoGood;
        return WinsAfter(level.Moves) > wanted ? Verdict::TooEasy : Verdict::TooHard;
    }

    Draft& level;
    int number;
    playtest::AutoPlayer& player;
    double off = 1;
    std::vector<int> needed;  // moves until the last goal, sorted; `NeverWon` for lost games
    int presents = 0;         // games that began with a disco ball for the taking
    int taps = 0, inVain = 0;
};

}  // namespace

std::optional<Draft> Tune(const Cast& cast, int number, double mostOff, unsigned seed, playtest::AutoPlayer& player)
{
    Chance chance(seed);
    Hardness hardness;
    std::optional<Draft> best;
    double least = 1;
    int noGood = 0;
    for (int layout = 0; layout < MostLayouts && noGood < 3; ++layout) {
        Draft level = LayOut(cast, number, hardness, chance);
        Trial trial(level, number, player);
        const Verdict verdict = trial.AskMachines(hardness) ? trial.Judge() : Verdict::NoGood;
        if (trial.Off() < least) best = level, least = trial.Off();
        if (verdict == Verdict::Fits) break;
        if (verdict == Verdict::NoGood) {
            if (cast.Played->At == Motif::Place::Whole) break;  // it looks the same again
            ++noGood;
        } else if (verdict == Verdict::TooHard) {
            if (hardness.Step == Hardness::Least) break;
            hardness.Step = cast.Played->CanGrow() || hardness.Strength() > 0 ? hardness.Step - 1 : Hardness::Least;
        } else if (hardness.Step++ == Hardness::Most) {
            break;
        }
    }
    if (!best || least > mostOff || !Trial(*best, number, player).ChooseStars()) return std::nullopt;
    return best;
}

}  // namespace compose
