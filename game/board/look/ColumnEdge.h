#pragma once

namespace game {

class Item;
class MorvexGrid;

/// New pieces come down from above the board, and are seen only below the upper edge of their column.
struct ColumnEdge {
    static void Build(const MorvexGrid& grid);
    /// While it comes in; `hidden` is only what is above the edge.
    static void HideAbove(Item& item, bool hidden);
};

}  // namespace game
