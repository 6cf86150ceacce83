#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// A tower of rings; each hit throws off the highest.
class HanoiItem : public LayeredItem {
protected:
    void DecreaseLayerCount() override;

private:
    Tween sway;
};

}  // namespace game
