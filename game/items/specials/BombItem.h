#pragma once
#include "game/items/base/SpecialItem.h"

namespace game {

/// Clears the square of 3 by 3 cells around it.
class BombItem : public SpecialItem {
public:
    ItemType GetItemType() const override { return ItemType::Bomb; }
    int GetScore() const override { return 500; }
    bool CanCastShadow() const override { return true; }
    void AfterPoolInit() override;
    void OnItemCreated(Level& level) override;
    void OnCellChanged() override;
    void OnCellItemExploded() override { ShowParticle(true); }
    void StartAnimations() override { ShowParticle(true); }
    Routine ExplodeCells() override;
    virtual void PlayExplodeParticle();

    /// Burns as long as the bomb is active.
    Ref<Object> Particle;

protected:
    int OwnOrder() const override { return 1; }
    /// Every cell within `size` columns and rows, its own included.
    std::vector<Cell*> GetNeigbours(int size) const;
    /// Hits all cells in one frame, after they were closed to falls.
    std::vector<Hold> HitCells(const std::vector<Cell*>& cells);

private:
    void ShowParticle(bool on);

    float explodeDelay = 0;
};

}  // namespace game
