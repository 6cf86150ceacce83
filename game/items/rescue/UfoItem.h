#pragma once
#include "game/board/controllers/UfoController.h"
#include "game/items/mechanics/RescueItem.h"

namespace game {

/// Climbs one cell after each turn, in place of what stands above it, while the player digs below it. On the floor it
/// flies away.
class UfoItem : public RescueItem, public IUfo, public ITouchAware {
public:
    void AfterPoolInit() override;
    void OnItemCreated(Level& level) override;
    /// Its controller does what other toys do each frame.
    void Update() override {}
    void OnFallUpdated() override { climbIsDue = false; }
    void OnFallEnded() override {}
    void ChangeSorting(Sorting sorting) override;
    void PlayExplodeAudio() override {}
    CollectAnimation* GetCollectItem() override;

    void TouchOccured() override;
    bool TrySwap() override;
    void TryFall() override { TryLeave(); }
    void PlaySwapAnimation() override;

protected:
    void Leave() override;

private:
    void StartSwap(const Cell& cell);
    void Hover();

    bool climbIsDue = false, isSwapping = false;
    int touchedInFrame = 0, turn = 0;
    Hold closedCell;  // until it has taken off
};

}  // namespace game
