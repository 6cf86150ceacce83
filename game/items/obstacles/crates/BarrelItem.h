#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// Holds a special item, which its spawn group chooses when it breaks.
class BarrelItem : public LayeredItem {
public:
    void Setup(const ItemDescription& description) override;
    Item* ExtractSubItem() override;
    /// For fireworks it counts as one hit, and what the level needs comes first.
    int GetLayerCount() const override { return 1; }
    int GetFireworksPriority() const override { return 2; }

private:
    GroupId group = GroupId::None;
};

}  // namespace game
