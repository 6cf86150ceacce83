#pragma once
#include <array>
#include <vector>

#include "game/board/level/Level.h"

namespace playtest {

/// What a tap would bring, as a player sees it beforehand. It knows no kind of piece by name: it asks each one what
/// hits it and which goal that serves.
class Foresight {
public:
    /// For the board as it stands now.
    explicit Foresight(game::Level& level);

    /// How far a tap on the group leads towards the goals; any cube that it takes away is 1.
    float WorthOf(const game::MatchGroup& group) const;

private:
    bool IsWanted(game::ItemType type) const { return wanted[std::size_t(type)]; }
    /// Also by what it holds or sends out.
    bool ServesGoal(const game::Item& item) const;
    /// A toy that only comes down when the way below it is cleared.
    bool HasToComeDown(const game::Item& item) const;
    float WorthOfHit(const game::Cell& cell) const;
    float WorthOfCube(const game::Cell& cell) const;
    float WorthOfWay(const game::Cell& cell) const;
    /// What the cubes of the group hit beside them.
    float WorthOfNeighbours(const game::MatchGroup& group) const;
    float WorthOfBlast(const game::MatchGroup& group) const;

    game::Level& level;
    std::array<bool, game::ItemTypeCount> wanted{};
    std::vector<int> highestToy;  ///< row in each column, -1 for none
};

}  // namespace playtest
