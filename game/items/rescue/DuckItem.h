#pragma once
#include "game/items/mechanics/RescueItem.h"

namespace game {

class DuckItem : public RescueItem {
public:
    void Setup(const ItemDescription& description) override;
    CollectAnimation* GetCollectItem() override;

protected:
    /// Ducks that are rescued together leave one after the other.
    float SecondsToLeave() const override;
};

/// Two cells wide and high: it needs room below both to fall, and the floor below one of them.
class GiantDuckItem : public RescueItem {
public:
    bool CanFall() const override;
    CollectAnimation* GetCollectItem() override;

protected:
    bool CanBeRescued() const override;
    Vec3 EffectOffset() const override { return {0.5f, 0.4f}; }

private:
    Cell* RightCell() const;
};

}  // namespace game
