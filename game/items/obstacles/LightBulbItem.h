#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// The first hit switches it on, the second bursts it.
class LightBulbItem : public LayeredItem {
public:
    Ref<SpriteRenderer> Halo;  ///< set by the template

    void ChangeSorting(Sorting sorting) override;

protected:
    void DecreaseLayerCount() override;
};

}  // namespace game
