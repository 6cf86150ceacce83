#pragma once
#include "game/board/grid/Cell.h"
#include "game/board/input/TapGuide.h"
#include "game/core/Hold.h"

namespace game {

class MorvexGrid;

/// Reads the player's finger on the board, unless something blocks it: a hold, an acting mechanic, a dialog, the
/// loading screen. One listens in normal play, one while a booster is armed.
class AbstractTapListener : public Component {
public:
    Hold BlockTaps() { return blocks.Take(); }
    bool IsBlocked() const { return bool(blocks); }
    /// Swallows the next moved or ended touch.
    bool WaitFirstUntap = false;
    void RegisterTutorial(TapGuide* tutorial);

    virtual void TouchEnded(Vec2 pixels) = 0;

    void Update() override;

protected:
    Cell* GetTouchedCell(Vec2 pixels) const;
    MorvexGrid* currentGrid = nullptr;
    Ref<TapGuide> tutorialManager;

private:
    HoldCount blocks;
    /// The touch is the second tap on a button that has closed a dialog above the board.
    bool isForButton = false;
};

/// Takes one block on both listeners: no tap reaches the board while they are held.
struct TapBlock {
    Hold Normal, Booster;
    static TapBlock Take();
};

}  // namespace game
