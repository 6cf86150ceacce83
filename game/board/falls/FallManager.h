#pragma once
#include <array>
#include <vector>

#include "game/board/grid/MorvexGrid.h"
#include "game/core/Hold.h"
#include "game/core/SceneSingleton.h"
#include "game/levelfile/LevelFile.h"

namespace game {

class FallAnimation;
class Level;

/// Lets items drop into the cells below them and refills the top of each column, and knows whether the board is at
/// rest. Everything that moves or acts on the board holds one of its counts meanwhile.
class FallManager : public SceneSingleton<FallManager> {
public:
    // Holds; empty ones outside a level.
    static Hold CountFall();          ///< an item falls
    static Hold MechanicAnimation();  ///< merges, blasts, shuffles, collectors: taps wait
    static Hold StatAnimation();      ///< flights to goals, rescues
    static Hold BlockFalls();         ///< nothing falls and nothing is refilled

    static bool AreThereFallingItems();
    static bool AreThereMechanicAnimations();
    /// Any of the first three.
    static bool AreThereActiveAnimations();
    static bool AreFallsBlocked();
    /// Nothing moves and nothing is held.
    static bool IsAtRest() { return !AreThereActiveAnimations() && !AreFallsBlocked(); }

    /// Falls begin with the first item that leaves the board: what the level set up stays where it is until then.
    static void StartRunning();

    /// Moves it once a frame until it has landed. Falls that began first move first.
    static void LetMove(FallAnimation& fall);

    /// Its board stands.
    void SceneReloadedSetups(Level& level);

    void FirstFrame() override;
    void Update() override;

private:
    void SetFallPoint();
    void MoveFalling();
    void Fall();
    void Refill();

    Level* level = nullptr;
    std::vector<Cell*> validCells, fillingCells;
    std::vector<LifeRef<FallAnimation>> moving;
    HoldCount falls, mechanics, statistics, blockers;
    bool started = false;
    int refilledTurn = 0;
    std::array<int, MaxBoardSize> refills{};  ///< of each column in that turn
    float fallPointY = 8;
};

}  // namespace game
