#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "game/board/level/Level.h"
#include "game/core/identity/Constants.h"

namespace game {

/// The win's finale: moves that are left become rockets, every special item fires, and what is still left is counted
/// off for points.
class WinAnimation : public Component {
public:
    static constexpr int PointsForMove = Constants::ScoreRemainingMovesLeft;

    /// Ends when the board is at rest again.
    Routine StartMovesLeft(Level* level);
    /// Gives back how many moves were paid so far; none is paid after it.
    int SkipAnimations();

private:
    std::vector<Cell*> FindCandidateCells() const;
    /// Sends a ray for each move; tells how many.
    int ThrowMoves();
    void RayReached(Cell& cell, bool isVertical);
    Routine FireSpecials();

    Level* level = nullptr;
    Tween rays;
    int paidMoves = 0, arrivedRays = 0;
    bool skipped = false;
};

}  // namespace game
