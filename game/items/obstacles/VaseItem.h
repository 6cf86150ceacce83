#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// Groups of its colour break it; the pouch that was in it gives way to any.
class VaseItem : public LayeredItem {
public:
    bool CanExplodeDueToExplodeInNeigbour(MatchType by) const override { return LayerCount == 1 || by == color; }

protected:
    void DecreaseLayerCount() override;
};

}  // namespace game
