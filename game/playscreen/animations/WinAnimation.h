#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "game/board/level/Level.h"

namespace game {

class ParticlePlayer;

/// The win's finale: moves that are left become rockets, every special item fires, and what is still left is counted
/// off for points.
class WinAnimation : public Component {
public:
    static constexpr int PointsForMove = 2000;

    void StartMovesLeft(Level& level);
    /// Pays the moves that have not been paid yet.
    void SkipAnimations();

private:
    std::vector<Cell*> FindCandidateCells() const;
    void RayReached(Cell& cell, LifeRef<ParticlePlayer> ray);
    Routine WaitAndExplode(int transformationCount);

    Level* level = nullptr;
    Tween rays;
    Run explosions;
    int paidMoves = 0, arrivedRays = 0;
    bool skipped = false;
};

}  // namespace game
