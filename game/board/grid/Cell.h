#pragma once
#include <array>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Collider.h"
#include "engine/tween/Tween.h"
#include "game/core/Hold.h"
#include "game/levelfile/tiles/Direction.h"
#include "game/levelfile/tiles/GroupId.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/levelfile/tiles/TiledEditorId.h"

namespace game {

class Item;
class MorvexGrid;

/// One square of the board: its item, the piece that may lie on the cell itself, its bubble, what holds falls back, and
/// what may be refilled into it.
class Cell : public Component {
public:
    int X = 0;  ///< column from the left
    int Y = 0;  ///< row from the bottom
    /// False for the holes of an irregular board.
    bool Exists = false;
    MorvexGrid* CurrentGrid = nullptr;  // owns the cells' matrix and goes with them

    // Set by the builder.
    Ref<Cell> FirstExistingBottomCell;  ///< the nearest one below, holes skipped
    Ref<Cell> JustBelowCell, JustAboveCell;
    bool IsFloor = false;
    bool IsFilling = false;  ///< where new items enter the column

    // The item layer. The item's `CurrentCell` and this always agree, whichever is set.
    Item* CurrentItem() const;
    void SetCurrentItem(Item* item);
    /// False also for an item that has already left the board.
    bool HasItem() const;
    /// One of that kind: the cell's own, or what is held by it, in a cage or below a wall.
    Item* FindItem(ItemType type) const;
    bool CanItemFallFromThisCell() const;

    // The cell-item layer: a piece that shares the square and shields the item.
    Item* CellItem() const;
    bool HasCellItem() const { return bool(cellItem); }
    void AddCellItem(TiledEditorId tile);
    /// True when the cell item took the hit.
    bool ExplodeCellItem();
    void ExplodeCellItemWithBlaster();
    void OnCellGridChange(MorvexGrid& grid);
    /// Tells cell items that an item has fallen through.
    void UpdateFall(Cell* target);

    // Falls into the cell wait while one of these is held.
    Hold RejectFalls() { return fallBlocks.Take(); }
    bool CanItemsFallInside() const { return !fallBlocks; }

    // A generator's throw on its way here.
    void ReserveForItem(ItemType type);
    bool ReservedForGeneratorItem() const { return reservation.IsHeld(); }
    void PassReservationTo(Cell& other);
    void ApplyReservedItem();

    // The bubble over the cell.
    bool HasBubble = false;
    bool ReservedForBubble = false;
    int LastBubbleRemoved = 0;  ///< frame
    void AddBubble(bool isReserved);
    void ShowBubble();
    /// It has arrived, and settles through these scales, a tenth of a second each; so far above the others meanwhile.
    void ApplyReservedBubble(std::initializer_list<Vec3> settling = {}, int above = 0);
    void HideBubble();
    void RemoveBubble();
    void ShakeBubble();
    /// 500 in the frame in which the bubble popped.
    int GetBubbleScoreIfPossible() const;

    /// Existing neighbours, clockwise from the left.
    const std::vector<Cell*>& GetCachedNeigbours(bool includeCorners) const;
    /// Where this cell lies as seen from the other.
    Direction GetDirectionTo(const Cell* other) const;
    void FreezePosition();
    /// World place on the resting board, whatever shakes at the moment.
    Vec3 GetFrozenPosition() const { return frozenPosition; }
    Vec3 GetFrozenLocalPosition() const { return frozenLocalPosition; }

    // Refill.
    void AddFillGroupId(GroupId id, int ratio);
    void AddIntervalGroupId(GroupId id) { intervalRefillGroupIds.push_back(id); }
    /// The next item that drops into this entry, or null when its groups refuse.
    Item* CreateRefillItem();

    std::string ToString() const;

    Ref<SpriteRenderer> BubbleSpriteRenderer;
    Ref<Collider> TouchCollider;

private:
    Ref<Item> currentItem, cellItem;
    HoldCount fallBlocks;
    ItemType reservedItemType = ItemType::None;
    Hold reservation;
    std::vector<GroupId> refillGroupIds, intervalRefillGroupIds;
    std::vector<int> refillGroupWeights;  // running sums
    mutable std::array<std::vector<Cell*>, 2> neighbours;
    mutable std::array<bool, 2> neighboursKnown{};
    Vec3 frozenPosition, frozenLocalPosition;
    Tween squash;
};

}  // namespace game
