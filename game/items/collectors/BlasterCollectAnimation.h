#pragma once
#include <map>

#include "engine/drawing/SpriteRenderer.h"
#include "game/core/SceneSingleton.h"
#include "game/items/mechanics/sending/Delivery.h"
#include "game/playscreen/collect/CollectManager.h"

namespace game {

class CollectorItem;
class Item;

/// A cube's flight into a collector. Pooled.
class BlasterCollectAnimation : public Delivery {
public:
    static const Template Flight;

    /// It takes off late in this frame, when all that fly to the collector are known. `isSpecialItem`: the cube was
    /// merged into a special item and flies on from there.
    void StartAnimation(Item& cube, CollectorItem& collector, Cell* from, bool isSpecialItem);
    void TakeOff(const CollectData& batch, int index, int count);

    Ref<SpriteRenderer> CurrentSpriteRenderer, Shadow;
    Ref<Cell> ReferencedCell;
    Vec3 TargetPosition;

private:
    void FlyFromBoard(const CollectData& batch);
    void FlyFromSpecialItem(int index, int count);
    void CastShadow(int order, float delay);
    void Land();

    bool isSpecialItem = false;
};

/// Gathers the flights of a frame, collector by collector: they leave column by column from the side nearer to it.
class BlasterCollectManager : public SceneSingleton<BlasterCollectManager> {
public:
    static constexpr int LateOrder = 50;

    /// Made on first use; goes with the scene.
    static BlasterCollectManager& Instance();
    void Register(BlasterCollectAnimation& flight, int collectorId);
    void LateUpdate() override;

private:
    std::map<int, std::vector<LifeRef<BlasterCollectAnimation>>> flights;
};

}  // namespace game
