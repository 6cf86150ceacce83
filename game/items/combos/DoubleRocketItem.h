#pragma once
#include <array>

#include "game/items/combos/ComboItem.h"
#include "game/items/specials/RocketHead.h"

namespace game {

class GatheringLight;

/// Two rockets: four heads clear the row and the column.
class DoubleRocketItem : public ComboItem<SpecialItem, ItemType::DoubleRocket, 500> {
public:
    bool ShouldRejectFallInside() const override { return false; }
    void OnExplodeSelf() override;
    Routine ExplodeCells() override;

    std::array<Ref<RocketHead>, 4> Heads;
    Ref<GatheringLight> Light;
};

}  // namespace game
