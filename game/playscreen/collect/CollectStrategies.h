#pragma once
#include "game/levelfile/ItemType.h"

namespace game {

class CollectAnimation;

/// How a piece flies to its goal.
struct ICollectStrategy {
    virtual ~ICollectStrategy() = default;
    virtual void StartAnimation(CollectAnimation& flight) const = 0;
};

struct CollectStrategies {
    static const ICollectStrategy& Of(ItemType goal);
};

}  // namespace game
