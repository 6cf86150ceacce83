#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// The first hit brings it out. A second one takes it, if it comes in the same turn or the next; otherwise it hides
/// again.
class HidingItem : public LayeredItem, public IExplodeAware {
public:
    void OnItemCreated(Level& level) override;
    bool TryExplode(bool forceSameFrame) override;
    void RemoveAllLayers() override;
    void ExplosionOccured(int movesLeft) override;
    ItemLook GetLook() const override { return {.IsOpen = LayerCount == 1}; }

private:
    int latestHit = -1;  // by the moves left then
};

}  // namespace game
