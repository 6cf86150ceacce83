#pragma once
#include <array>
#include <functional>

#include "engine/core/Signal.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/board/grid/Cell.h"
#include "game/board/input/AbstractTapListener.h"
#include "game/board/turn/ExplodeReason.h"
#include "game/core/SceneSingleton.h"
#include "game/core/player/InventoryItemType.h"
#include "game/shell/buttons/BaseButton.h"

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
    /// Of the bar, from the left.
    static constexpr int ButtonCount = 4;

    struct Button {
        Ref<SpriteRenderer> Face, Icon, Lock, Badge;
        Ref<TextRenderer> Amount, UnlockLevel;
        Ref<Collider> Area;
        Ref<SpriteButton> Control;
    };
    std::array<Button, ButtonCount> Buttons;
    Ref<ParticleSystem> BoosterUseParticle;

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
    void EnableButtons();
    void DisableButtons();
    void UpdateBoosterCounts();
    /// Which boosters the player has reached.
    void CheckLockStates();

    // For tutorials.
    /// Lifts one button in front of the dark, where it answers although the others don't; -1: none.
    void LiftButton(int index);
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
    void LockLevel(int index, bool locked);
    void SortButtons();
    void OfferPurchase(InventoryItemType item);

    Routine UseHammer(Ref<Cell> cell);
    Routine UseAnvil(Ref<Cell> cell);
    Routine UseBoxingGlove(Ref<Cell> cell);
    Routine UseShuffle(Ref<Cell> cell);
    Routine UsePaintBrush(Ref<Cell> cell);

    BoosterState currentState = BoosterState::InGamePlay;
    int armedButton = -1, liftedButton = -1;
    Hold purchaseTaps;
};

}  // namespace game
