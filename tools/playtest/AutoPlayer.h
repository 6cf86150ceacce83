#pragma once
#include <map>
#include <string>

#include "game/levelfile/LevelMetaData.h"
#include "game/levelfile/tiles/ItemType.h"

namespace playtest {

/// How an automatic player chooses among what can be tapped: anything, the largest group, or by looking two taps ahead.
/// Who is careless takes another good tap than the best every second time.
enum class Style { Random, Largest, Careless, Faultless };

struct Game {
    bool Won = false;
    int MovesLeft = 0, Score = 0, Stars = 0;
    std::map<game::ItemType, int> GoalsLeft;  ///< what each goal still asked for
    int Taps = 0, InVain = 0;                 ///< InVain: those that changed nothing but cubes
    int LargestAtStart = 0;                   ///< group of cubes before the first tap
    /// What went wrong with the board, empty when nothing did.
    std::string Fault;
};

/// Plays levels by the rules alone: no screen, no effects, as fast as the machine can. The engine is its own as long as
/// it lives: it starts with a new player, and the console is silent.
class AutoPlayer {
public:
    AutoPlayer();
    ~AutoPlayer();
    AutoPlayer(const AutoPlayer&) = delete;
    AutoPlayer& operator=(const AutoPlayer&) = delete;

    /// One whole attempt, the finale included. The same seed gives the same game. One who breaks off tries anew or
    /// leaves at any moment, in the middle of a blast too.
    Game Play(const game::LevelMetaData& level, int number, Style style, unsigned seed, bool breaksOff = false);

    /// Games end with the last goal: no finale, no score for the moves left. Much faster.
    bool LeavesWhenWon = false;

private:
    void OpenScene();

    std::string home;
};

}  // namespace playtest
