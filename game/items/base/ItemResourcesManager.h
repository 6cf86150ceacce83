#pragma once
#include "game/items/base/ItemKind.h"

namespace game {

/// Finds the description of a kind, and makes its pools when a level first needs them.
class ItemResourcesManager {
public:
    static void Register(const ItemKind& kind);
    /// The six cube colours share one. Null for a kind that nobody described.
    static const ItemKind* GetKind(ItemType type);

    /// For use: its pools exist from then on. Null, with an error line, for a kind that nobody described.
    static const ItemResources* GetResources(ItemType type);
    /// Ahead of the first use.
    static void InitItem(ItemType type) { GetResources(type); }
    static void RecycleAll();
    /// When the level scene goes: pools are made anew in the next one.
    static void UnloadAll();
};

/// Registers every kind of piece there is.
void RegisterItems();

}  // namespace game
