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

    struct Tap {
        game::Cell* At = nullptr;
        float Worth = 0;  ///< in cubes that leave the board
    };
    /// Where in the group a tap leads furthest towards the goals.
    Tap BestTap(const game::MatchGroup& group) const;

private:
    struct Blast {
        game::ItemType Type = game::ItemType::None;
        bool IsVertical = false;
        game::MatchType Color = game::MatchType::None;  ///< of a disco ball

        bool Reaches(const game::Cell& cell, const game::Cell& from) const;
    };
    static Blast BlastOf(const game::MatchGroup& group);
    bool IsWanted(game::ItemType type) const { return wanted[std::size_t(type)]; }
    /// Also by what it holds or sends out.
    bool ServesGoal(const game::Item& item) const;
    /// A toy that only comes down when the way below it is cleared.
    bool HasToComeDown(const game::Item& item) const;
    float WorthOfWay(const game::Cell& cell) const;
    float WorthOfCube(const game::Cell& cell) const;
    float WorthOfHit(const game::Cell& cell) const;
    /// What the cubes of the group hit beside them.
    float WorthOfNeighbours(const game::MatchGroup& group) const;
    /// Of a special item, or a combination of them, that goes off there.
    float WorthOfBlast(const Blast& blast, const game::Cell& from) const;
    float WorthOfNewSpecial(const game::MatchGroup& group, const game::Cell& at) const;

    game::Level& level;
    std::array<bool, game::ItemTypeCount> wanted{};
    std::vector<int> highestToy;     ///< row in each column, -1 for none
    std::vector<float> worthOfHits;  ///< of a special item on each cell, column by column
};

}  // namespace playtest
