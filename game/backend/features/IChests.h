#pragma once
#include "game/backend/features/Feature.h"

namespace game {

/// The level chest.
struct IChests : Feature<IChests> {
    virtual int GetCurrentZiboChestLevel() { return 0; }
    virtual bool IsZiboChestSynced() { return true; }
    /// The server has this level. It may have moved on since.
    virtual void ZiboChestSynced(int) {}
    /// The server's level replaces the own one.
    virtual void SyncChestsFromBackend(int) {}
};

}  // namespace game
