#pragma once
#include "game/board/input/AbstractTapListener.h"
#include "game/items/base/SpriteBasedItem.h"
#include "game/playscreen/animations/MoveToSpecialItemAnimation.h"

namespace game {

class SortingParticlePlayer;

/// Rockets, bombs, disco balls and their combinations. A hit starts a blast: a routine that hits other cells one by one
/// and raises the sum of their scores at its end, while the board waits.
class SpecialItem : public SpriteBasedItem {
public:
    // What a kind decides.
    virtual bool ShouldBlockFalls() const { return true; }        ///< while it explodes by itself
    virtual bool ShouldRejectFallInside() const { return true; }  ///< into its own cell, during its blast
    virtual void OnExplodeSelf() {}
    virtual Routine ExplodeCells() = 0;
    virtual void PlaySpecialItemCreationAnimation();
    virtual void StartAnimations() {}

    /// This special's hit on one cell.
    bool ExplodeBySpecialItem(Cell* cell);
    static int GetScoreForSpecialItem(const Item* item, const Cell* cell);
    /// Makes it explode without a tap, after the given tween.
    Routine StartAutoExplode(Tween blocker);
    Tween MoveToComboItem(Cell& target);
    void DisplayComboHint(bool canGenerateCombo);
    void RecycleAutoExplodes();

    bool CanNotJoinToCombo = false;
    bool SpecialItemCanOnlyExplodeSelf = false;
    bool ShouldRecycleInstantly = true;

    void SetCurrentCell(Cell* cell) override;
    void OnBeforeRemove() override;
    void AfterPoolInit() override;
    void OnCellChanged() override;
    bool IsSpecialItem() const override { return true; }
    bool TryExplode(bool forceSameFrame) override;
    int GetFireworksPriority() const override { return -1; }
    bool CanRaiseScore() const override { return false; }
    void ChangeSorting(Sorting sorting) override;
    void StartExplode() override;
    void BringToFront() override;
    void SendToBack() override { OnCellChanged(); }
    void OnSubItemCreated() override;

protected:
    Cell* LastCell() const { return lastCell.Get(); }
    bool jellyExploded = false;

private:
    Ref<Cell> lastCell;
    bool explodesCompleted = false;
    MoveToSpecialItemAnimation moveToSpecialItem;
    LifeRef<SortingParticlePlayer> comboHint;
};

}  // namespace game
