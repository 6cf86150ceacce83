#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/items/collectors/CollectorItem.h"

namespace game {

/// Two cells long. When it is full it shoots off along its barrel, through everything in its line.
class BlasterItem : public CollectorItem {
public:
    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void ChangeSorting(Sorting sorting) override;
    ItemLook GetLook() const override;
    Vec3 CollectTarget() const override;

    Ref<Object> Body;  ///< turned along the barrel
    Ref<SpriteRenderer> FillLayer;
    Ref<ParticleSystem> Trail;

protected:
    void OnFull() override { Registry().AddToQueue(CollectorId); }
    void ShowCount() override;
    Routine Go() override;

private:
    Routine Run();
    void ClearCell(Cell& cell);
    /// One for each step on its way, holes included.
    std::vector<Cell*> CellsInLine() const;

    Direction direction = Direction::Up;
    int scoreGained = 0;
    Tween filling;
};

}  // namespace game
