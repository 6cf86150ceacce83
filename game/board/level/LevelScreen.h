#pragma once
#include <vector>

#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

class Cell;
struct LevelResult;

/// What the rules ask a screen for when a level begins and ends, and wait for. This one shows nothing and answers at
/// once: the game is the same.
class LevelScreen : public Component {
public:
    /// Before the first move.
    virtual Routine ShowGoals() { co_return; }
    /// What a lesson of the level is about, also when it isn't told again: boosters chosen before the level spare it,
    /// if there is room elsewhere.
    virtual std::vector<Cell*> CellsOfLesson() const { return {}; }
    /// Before the finale, which can be skipped from then on.
    virtual Routine ShowWinLogo() { co_return; }
    /// Where the moves are shown: those that are left fly from there.
    virtual Vec3 MovesPlace() const { return {-3, 6}; }
    /// The finale has paid or was skipped.
    virtual void ShowWin(const LevelResult&) {}
    /// The last move has not won the level. More are offered a second later.
    virtual void ShowOutOfMoves() {}
    /// Offers more moves, for the so-manieth time in this attempt. The answer is `Level::ContinueLevelAfterDelay` or
    /// `Level::LostLevelWithoutExtraMoves`. False: there is nobody to ask.
    virtual bool OfferMoves(int /*offer*/) { return false; }
    /// The level is lost or given up: `Level::Loss` says why.
    virtual void ShowLoss() {}
    /// The player has left a level that is won.
    virtual void Leave() {}
};

}  // namespace game
