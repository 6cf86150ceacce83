#pragma once
#include "game/items/mechanics/LayeredItem.h"
#include "game/items/mechanics/joined/HitMerger.h"

namespace game {

/// Hangs over four cells and swings away from what hits it. Only blasts hurt it, and each one once.
class GiantPinataItem : public LayeredItem {
public:
    void AfterPoolInit() override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }

protected:
    void DecreaseLayerCount() override;

private:
    HitMerger merger{HitMerger::Window::StartsAnew};
    bool belongsToEarlierHit = false;
    Direction lastDirection = Direction::None;
    Tween swing;
};

}  // namespace game
