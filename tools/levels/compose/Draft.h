#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/levelfile/LevelMetaData.h"
#include "tools/levels/compose/Calendar.h"

namespace compose {

struct DraftGoal {
    std::string Name;
    int Count = 0;
    bool IsEndless = false;  ///< machines send out as many as one likes; `Count` is the least to ask for
};

/// A level while it is being made, as the texts that its source will have.
struct Draft {
    std::string Idea;  ///< a sentence
    std::string Name;
    int Moves = 50;
    std::vector<DraftGoal> Goals;
    std::array<int, 3> Stars{100, 200, 300};
    std::vector<int> Colors;  ///< of the cubes, 1 to 6
    bool HasPotions = false;
    std::vector<std::string> Groups;  ///< lines beside the cubes' own
    /// Row by row from the top.
    std::vector<std::vector<std::string>> Refill, Board;

    std::string& At(int x, int y) { return Board[Board.size() - 1 - std::size_t(y)][std::size_t(x)]; }
    std::string ToSource() const;
    game::LevelMetaData ToLevel() const;
};

}  // namespace compose
