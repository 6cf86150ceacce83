#pragma once
#include <functional>

#include "engine/core/Signal.h"
#include "game/board/boosters/BoosterButtons.h"
#include "game/board/grid/Cell.h"
#include "game/board/turn/ExplodeReason.h"
#include "game/core/SceneSingleton.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

class Level;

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
    /// What each state of an armed one is for; in this order they have their buttons.
    static constexpr InventoryItemType Boosters[] = {InventoryItemType::Hammer, InventoryItemType::Anvil,
                                                     InventoryItemType::BoxingGlove, InventoryItemType::Dice,
                                                     InventoryItemType::PaintBrush};
    BoosterButtons Buttons;

    /// The next tap on a cell uses it.
    engine::Signal<InventoryItemType> Armed;
    /// Used or given up.
    engine::Signal<> PutDown;
    /// Nothing is armed or at work any more.
    engine::Signal<> PlayGoesOn;

    BoosterState State() const { return currentState; }
    void ItemClicked(InventoryItemType item, BoosterState state);
    void ButtonClicked(int index);
    void CellTapped(Cell& cell);
    /// The back key: true when a booster was armed and no longer is.
    bool ShouldCancellSelectedItem();
    /// For a new attempt: whatever was armed or at work is over.
    void SceneReloadedSetups(Level&);
    void EnableButtons() { Buttons.Enable(true); }
    void DisableButtons() { Buttons.Enable(false); }
    void UpdateBoosterCounts() { Buttons.ShowCounts(); }
    /// Which boosters the player has reached.
    void CheckLockStates();

    // For tutorials.
    /// Told once, before the click does anything.
    std::function<void()> OnItemClicked;
    bool ButtonsLocked = false;

    void FirstFrame() override;

private:
    void SwitchToBoosterState(InventoryItemType item, BoosterState state);
    void SwitchToGamePlay();
    void UseBooster(Cell& cell);
    bool CanBeUsedOn(const Cell& cell) const;
    /// Takes one from the inventory and the board for itself; false when there is none left.
    bool Spend(InventoryItemType item);
    void Explode(Cell& cell, Direction from, ExplodeReason reason);
    void OfferPurchase(InventoryItemType item);

    Routine UseHammer(Ref<Cell> cell);
    Routine UseAnvil(Ref<Cell> cell);
    Routine UseBoxingGlove(Ref<Cell> cell);
    Routine UseShuffle(Ref<Cell> cell);
    Routine UsePaintBrush(Ref<Cell> cell);

    BoosterState currentState = BoosterState::InGamePlay;
    Hold purchaseTaps;
};

}  // namespace game
