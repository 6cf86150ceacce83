#pragma once
#include "game/levelfile/tiles/ItemType.h"

namespace game {

class CollectAnimation;

/// How a piece flies to its goal.
struct ICollectStrategy {
    virtual ~ICollectStrategy() = default;
    virtual void StartAnimation(CollectAnimation& flight) const = 0;
};

struct CollectStrategies {
    /// Those that kinds can choose; null means the usual one.
    static const ICollectStrategy* const Duck;
    static const ICollectStrategy* const Carrot;
    static const ICollectStrategy* const Penguin;
    static const ICollectStrategy* const Bird;
    static const ICollectStrategy* const Ufo;

    /// What the kind says.
    static const ICollectStrategy& Of(ItemType goal);
};

}  // namespace game
