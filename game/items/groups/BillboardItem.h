#pragma once
#include "game/items/mechanics/joined/GroupTile.h"

namespace game {

/// A wall of lights: the first hit on each tile takes its star, and the board goes with the last one.
class BillboardItem : public GroupTile {
public:
    void AfterPoolInit() override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return !isCollected; }
    /// The hit that takes the star pays it; later ones nothing.
    bool CanGenerateScoreOnEachTryExplode() const override { return hits <= 1; }
    bool CanRaiseScore() const override { return true; }
    void PlayWrongMove() override {}
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;

private:
    bool isCollected = false;
    int hits = 0;
};

}  // namespace game
