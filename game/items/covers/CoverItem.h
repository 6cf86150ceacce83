#pragma once
#include "game/items/base/SpriteBasedItem.h"

namespace game {

/// Lies over another item. The first rocket of the fireworks is for the cover, further ones for what it covers.
class CoverItem : public SpriteBasedItem {
public:
    int GetFireworksPriority() const override;
    int SelectedByFireworks() override;
    Item* GetFireworksTarget() override { return target.Get(); }

protected:
    /// Null when there is nothing below.
    virtual Item* Covered() const = 0;

private:
    LifeRef<Item> target;
};

}  // namespace game
