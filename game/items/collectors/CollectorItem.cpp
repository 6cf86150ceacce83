/*
 * Counts cubes in two steps: under way from takeoff, then collected on landing. Whether the
 * collector is full is settled at takeoff, which holds back taps and the level's end early; Go
 * starts only when no cube is in the air any more.
 */
#include "game/items/collectors/CollectorItem.h"

#include "game/board/input/AbstractTapListener.h"
#include "game/items/collectors/BlasterCollectAnimation.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

void CollectorItem::Setup(const ItemDescription& description)
{
    static const ItemProperties none;
    const ItemProperties& properties = description.Properties ? *description.Properties : none;
    // At least 1, because Filled divides by it.
    capacity = std::max(1, properties.Capacity);
    order = properties.Order;
    color = properties.MatchType;
    if (color == MatchType::None) color = TiledToItemType::ColorOf(description.TiledEditorId);
}

CollectorItems& CollectorItem::Registry() const
{
    auto& collectors = CollectorItemsController::Instance();
    return GetItemType() == ItemType::Wall ? collectors.GetWalls() : collectors.GetBlasters();
}

void CollectorItem::StartCollecting(Item& cube, Cell* from, bool isSpecialItem)
{
    ObjectPool::Spawn<BlasterCollectAnimation>(BlasterCollectAnimation::Flight)
        .StartAnimation(cube, *this, from, isSpecialItem);
}

void CollectorItem::StartCollectingItem()
{
    if (underWay++ == 0) isFirstOfBurst = true;
    // With capacity 10 and 7 collected, the third cube under way makes it full. isFull lets this
    // happen once.
    if (isFull || count + underWay < capacity) return;
    isFull = true;
    taps = TapBlock::Take().Normal;
    action = CurrentLevel->ActLater();
    OnFull();
}

void CollectorItem::OnItemCollectCompleted()
{
    ++count;
    --underWay;
    ShowCount();
    // The exchange stands last, so isGoing is set only when the other conditions let Go start.
    if (underWay > 0 || count < capacity || std::exchange(isGoing, true)) return;
    Registry().UnRegister(*this);
    CurrentLevel->Attempt->StartRoutine(Go());
}

}  // namespace game
