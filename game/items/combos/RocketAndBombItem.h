#pragma once
#include "game/items/combos/ComboItem.h"
#include "game/items/specials/RocketHead.h"

namespace game {

class GatheringLight;
class RadialBackdrop;

/// A rocket and a bomb: twelve heads clear three rows and three columns.
class RocketAndBombItem : public ComboItem<SpecialItem, ItemType::RocketAndBomb, 750> {
public:
    Routine ExplodeCells() override;

    /// Shown while it spins.
    Ref<Object> InUseObjects;
    std::vector<Ref<RocketHead>> Heads;
    Ref<RadialBackdrop> Backdrop;
    Ref<GatheringLight> Light;
};

}  // namespace game
