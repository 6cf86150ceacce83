#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// In a safe that opens and closes after every turn. Only an open one can be taken; boosters break it open.
class DiamondItem : public LayeredItem, public IExplodeAware {
public:
    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void ExplosionOccured(int movesLeft) override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return isOpen ? 1 : -1; }
    void RemoveAllLayers() override { isOpen = true; }
    void UpdateView() override;
    ItemLook GetLook() const override { return {.IsOpen = isOpen}; }

private:
    bool isOpen = false;
};

}  // namespace game
