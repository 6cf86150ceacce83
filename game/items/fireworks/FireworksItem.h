#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// A box of rockets. The first hit opens it; the second fires three of them at what the level needs most.
class FireworksItem : public LayeredItem {
public:
    void AfterPoolInit() override;
    bool CanFall() const override { return !isFiring; }
    bool TryExplode(bool forceSameFrame) override;
    /// Only to pop its bubble.
    int GetFireworksPriority() const override { return CurrentCell() && CurrentCell()->HasBubble ? 3 : -1; }
    void PlayExplodeAudio() override {}
    void PlayOnExplodeStartedAnimation() override {}

private:
    Routine Fire();

    bool isFiring = false;
};

}  // namespace game
