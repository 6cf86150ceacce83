#pragma once
#include "engine/drawing/Renderer.h"
#include "game/Prelude.h"

namespace game {

/// A place in the drawing order.
struct Sorting {
    Layer LayerId = Layer::Mechanics;
    int Order = 0;

    void ApplyTo(Renderer& renderer, int above = 0) const { renderer.SetOrder(LayerId, Order + above); }
};

enum class DefinedSorting { DiscoBallExplode, PlayDuckSorting, Collecting, Borders, Bubbles, Items, Scores };

struct DefinedSortingsExtensions {
    static Sorting GetSorting(DefinedSorting defined);
    /// Of an item by its row: higher rows cover lower ones, with 100 orders a row for the item's own parts.
    static Sorting GetItemSorting(int y) { return {Layer::Mechanics, 100 * y + 300}; }
    /// For what stands out over the row above it: from its sorting as an item to one in front of all that rests, where
    /// lower rows cover higher ones.
    static Sorting StandOut(Sorting sorting, int y) { return {sorting.LayerId, sorting.Order + 1060 - 120 * y}; }
};

}  // namespace game
