#pragma once
#include "game/board/grid/Cell.h"
#include "game/core/lifetime/SceneSingleton.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

/// The boosters of the bottom bar: armed by a tap on their button, used on the next cell tapped. Each use counts as a
/// turn, never as a move.
class BoosterManager : public SceneSingleton<BoosterManager> {
public:
    enum class BoosterState {
        InHammer = 0,
        InAnvil,
        InBoxingGlove,
        InShuffle,
        InPaintBrushState,
        Busy,
        InGamePlay,
    };

    BoosterState State() const { return currentState; }
    void ItemClicked(InventoryItemType item, BoosterState state);
    void CellTapped(Cell& cell);
    /// The back key: true when a booster was armed and no longer is.
    bool ShouldCancellSelectedItem();
    void EnableButtons();
    void DisableButtons();
    void UpdateBoosterCounts();

private:
    BoosterState currentState = BoosterState::InGamePlay;
};

}  // namespace game
