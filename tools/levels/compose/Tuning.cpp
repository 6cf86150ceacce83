#include "tools/levels/compose/Tuning.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>
#include <utility>

#include "game/levelfile/rules/GoalKind.h"
#include "game/map/Episodes.h"

namespace compose {

namespace {

constexpr int LongGame = 50, Never = 1000;
constexpr int FewestMoves = 14, MostMoves = 32;
/// Of the last tenth against the middle of all games.
constexpr double MostLuck = 2;
constexpr int PlentyOfCubes = 70;

struct Trial {
    std::vector<int> Needed;             ///< moves until the last goal, sorted; `Never` for lost games
    std::vector<int> Scores;             ///< of the won games, sorted
    std::vector<std::vector<int>> Left;  ///< by goal, sorted: what was missing at the end
    int Presents = 0;                    ///< games that began with a disco ball for the taking

    int NeededBy(double share) const { return Needed[std::size_t(share * double(Needed.size() - 1))]; }
    double Wins() const
    {
        return double(std::ranges::count_if(Needed, [](int moves) { return moves < Never; })) / double(Needed.size());
    }
    int ScoreAt(double share) const
    {
        return Scores.empty() ? 0 : Scores[std::size_t(share * double(Scores.size() - 1))];
    }
};

/// Nothing when the board had a fault.
std::optional<Trial> Play(const Draft& draft, int number, playtest::AutoPlayer& player, int games, unsigned seed)
{
    const game::LevelMetaData level = draft.ToLevel();
    Trial trial;
    trial.Left.resize(draft.Goals.size());
    for (unsigned game = 0; game < unsigned(games); ++game) {
        playtest::Game played = player.Play(level, number, playtest::Style::Goals, seed + game);
        if (!played.Fault.empty()) return std::nullopt;
        trial.Needed.push_back(played.Won ? draft.Moves - played.MovesLeft : Never);
        if (played.Won) trial.Scores.push_back(played.Score);
        trial.Presents += played.LargestAtStart >= 9;
        for (std::size_t i = 0; i < trial.Left.size(); ++i)
            trial.Left[i].push_back(played.GoalsLeft[game::GoalKind::OfName(draft.Goals[i].Name).Type]);
    }
    std::ranges::sort(trial.Needed);
    std::ranges::sort(trial.Scores);
    for (auto& left : trial.Left)
        std::ranges::sort(left);
    return trial;
}

int RoundCount(double count)
{
    return std::max(1, count > 12 ? int(std::lround(count / 2)) * 2 : int(std::lround(count)));
}

/// A goal that asks for less is not worth a place in the panel.
int LeastOf(const DraftGoal& goal)
{
    if (goal.HowMany == Supply::Fixed) return (goal.OnBoard * 3 + 4) / 5;
    return goal.Name.ends_with("cubegoal") ? 10 : 4;
}

/// How many of each thing there are to be had in a long game, and a first guess at what to ask for.
bool CountSupplies(Draft& level, int number, playtest::AutoPlayer& player)
{
    constexpr int More = 150;
    Draft endless = level;
    for (DraftGoal& goal : endless.Goals)
        if (goal.HowMany != Supply::Growing) goal.Count = More;
    auto trial = Play(endless, number, player, 4, 9000);
    if (!trial || trial->Presents > 1) return false;
    for (std::size_t i = 0; i < level.Goals.size(); ++i) {
        DraftGoal& goal = level.Goals[i];
        if (goal.HowMany == Supply::Growing) continue;
        const std::vector<int>& left = trial->Left[i];
        int most = More - left.front(), usual = More - left[left.size() / 2];
        if (usual < 1) return false;
        goal.OnBoard = std::max(goal.Count, most);
        goal.Count = goal.HowMany == Supply::Endless ? std::max(2, RoundCount(0.45 * usual))
                     : usual >= most - 1             ? most
                                                     : std::max(1, int(0.8 * usual));
        if (goal.HowMany == Supply::Fixed && goal.Count < LeastOf(goal)) return false;
    }
    return true;
}

/// Asks for more or less: of what there is no end to, and then for fewer of the pieces. False when nothing is left to
/// change.
bool Scale(Draft& level, double factor)
{
    for (Supply supply : {Supply::Endless, Supply::Fixed}) {
        bool changed = false;
        for (DraftGoal& goal : level.Goals) {
            if (goal.HowMany != supply) continue;
            int most = supply == Supply::Fixed ? goal.Count : PlentyOfCubes;
            int count = std::clamp(RoundCount(goal.Count * factor), std::min(LeastOf(goal), most), most);
            changed |= std::exchange(goal.Count, count) != count;
        }
        if (changed) return true;
    }
    return false;
}

}  // namespace

double WantedWins(int number)
{
    const game::LevelRange episode = game::Episodes::Levels(game::Episodes::OfLevel(number));
    int toEnd = episode.Last - number, fromStart = number - episode.First;
    if (fromStart < 2) return 0.85;
    if (toEnd == 1 || toEnd == 2) return 0.32;
    static constexpr double Waves[] = {0.75, 0.6, 0.5, 0.65, 0.42, 0.7, 0.55, 0.38};
    double wins = Waves[std::size_t(fromStart) % std::size(Waves)];
    for (const Piece& piece : Calendar())
        if (number >= piece.FirstLevel && number < piece.FirstLevel + 3) return std::max(wins, 0.75);
    return wins;
}

bool Tune(Draft& level, int number, playtest::AutoPlayer& player)
{
    level.Moves = LongGame;
    player.LeavesWhenWon = true;
    if (!CountSupplies(level, number, player)) return false;
    std::optional<Trial> trial;
    for (int round = 0; round < 6; ++round) {
        trial = Play(level, number, player, 8, 100u * unsigned(round));
        if (!trial) return false;
        int usual = trial->NeededBy(0.5);
        if (usual >= FewestMoves && usual <= MostMoves - 4) break;
        if (round == 5) return false;
        if (!Scale(level, usual >= Never ? 0.6 : std::clamp(22. / usual, 0.5, 1.8))) return false;
    }
    // The last piece is the one that luck decides about: ask for fewer.
    for (int fewer = 0;; ++fewer) {
        trial = Play(level, number, player, 16, 2000);
        if (!trial || fewer > 2) return false;
        if (trial->NeededBy(0.9) <= MostLuck * trial->NeededBy(0.5)) break;
        for (DraftGoal& goal : level.Goals)
            if (goal.HowMany == Supply::Fixed) goal.Count = std::max(LeastOf(goal), int(0.85 * goal.Count));
    }
    const double wins = WantedWins(number);
    level.Moves = std::clamp(trial->NeededBy(wins), FewestMoves, MostMoves);

    // With fresh games: is it as hard as meant?
    player.LeavesWhenWon = false;
    for (int more = 0; more < 4; ++more, level.Moves += 2) {
        trial = Play(level, number, player, 20, 5000);
        if (!trial) return false;
        if (trial->Wins() < std::max(0.28, wins - 0.12)) continue;
        level.Stars = {trial->ScoreAt(0.05) / 100 * 100, trial->ScoreAt(0.5) / 100 * 100,
                       trial->ScoreAt(0.85) / 100 * 100};
        for (int star : {1, 2})
            level.Stars[std::size_t(star)] =
                std::max(level.Stars[std::size_t(star)], level.Stars[std::size_t(star - 1)] + 500);
        return level.Moves <= MostMoves;
    }
    return false;
}

}  // namespace compose
