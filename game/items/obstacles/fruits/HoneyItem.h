#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// A jar that falls, until the first hit breaks it: the honey sticks where it is.
class HoneyItem : public LayeredItem {
public:
    bool CanFall() const override { return LayerCount > 1; }

protected:
    void DecreaseLayerCount() override;
};

}  // namespace game
