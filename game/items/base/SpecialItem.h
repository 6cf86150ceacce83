#pragma once
#include <vector>

#include "game/board/input/AbstractTapListener.h"
#include "game/items/base/SpriteBasedItem.h"
#include "game/playscreen/animations/MoveToSpecialItemAnimation.h"

namespace game {

class SortingParticlePlayer;

/// A line of cells that a rocket's head flies along. It may lie beside the board.
struct SweepLine {
    int X, Y;  ///< the cell before the first one
    int StepX, StepY;
};

/// Rockets, bombs, disco balls and their combinations. A hit starts a blast: a routine that hits other cells one by one
/// and raises the sum of their scores at its end, while the board waits.
class SpecialItem : public SpriteBasedItem {
public:
    /// Seconds that a rocket's head needs for a cell.
    static constexpr float SecondsPerCell = 0.07f;

    // What a kind decides.
    virtual bool ShouldBlockFalls() const { return true; }        ///< while it explodes by itself
    virtual bool ShouldRejectFallInside() const { return true; }  ///< into its own cell, during its blast
    virtual void OnExplodeSelf() {}
    virtual Routine ExplodeCells() = 0;
    virtual void PlaySpecialItemCreationAnimation();
    /// Out of the cubes that have met in its cell.
    void Appear();
    virtual void StartAnimations() {}

    /// This special's hit on one cell.
    bool ExplodeBySpecialItem(Cell* cell);
    /// The same, and adds to the blast's score what it earns. All blasts hit by it.
    void HitCell(Cell* cell);
    static int GetScoreForSpecialItem(const Item* item, const Cell* cell);
    /// Makes it explode without a tap, after the given tween.
    Routine StartAutoExplode(Tween blocker);
    Tween MoveToComboItem(Cell& target);
    void DisplayComboHint(bool canGenerateCombo);
    void RecycleAutoExplodes();

    /// Left out when the board looks for groups: it is about to be fired.
    bool CanNotJoinToCombo = false;
    /// A hit removes it without a blast.
    bool SpecialItemCanOnlyExplodeSelf = false;
    /// False: whoever fires it also takes it back, by `RecycleAutoExplodes`.
    bool ShouldRecycleInstantly = true;

    void SetCurrentCell(Cell* cell) override;
    void OnBeforeRemove() override;
    void AfterPoolInit() override;
    void OnCellChanged() override;
    void RemoveSelf() override;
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
    /// Goes along the lines, one cell further every `SecondsPerCell`, and hits what is there.
    Routine SweepLines(std::vector<SweepLine> lines, double secondsToFirstCell, int length);
    void RaiseBlastScore(Vec3 position) const;
    /// When its last effects have been seen.
    void RemoveAfter(double seconds);
    /// Of the main picture when no hint is shown, above the item's own order.
    virtual int OwnOrder() const { return 0; }
    /// The whole item, as long as it has not begun to act.
    void ShowShape(bool on);

    int blastScore = 0;
    LifeRef<SortingParticlePlayer> comboHint;

private:
    Routine ActWhile(Routine work);
    Routine Blast();
    Routine ExplodeSelf(Tween blocker);
    Routine Die(double seconds);

    Ref<Cell> lastCell;
    Run blast;
    bool jellyExploded = false;
    MoveToSpecialItemAnimation moveToSpecialItem;
};

}  // namespace game
