#pragma once
#include "game/board/controllers/CollectorItemsController.h"
#include "game/core/Hold.h"
#include "game/items/base/SpriteBasedItem.h"

namespace game {

/// Takes in the cubes of its colour that leave the board, and goes off once it has enough. Nothing hurts it before.
class CollectorItem : public SpriteBasedItem, public ICollector {
public:
    int CollectorId = -1;

    void Setup(const ItemDescription& description) override;

    MatchType CollectedColor() const override { return color; }
    ItemLook GetLook() const override { return {.Colors = {color}}; }
    int CollectOrder() const override { return order; }
    bool IsAvailable() const override { return capacity - count - underWay > 0; }
    void StartCollecting(Item& cube, Cell* from, bool isSpecialItem) override;

    /// A cube's flight has begun, and has ended.
    void StartCollectingItem();
    void OnItemCollectCompleted();
    /// Where the cubes fly.
    virtual Vec3 CollectTarget() const { return GetObject().Position(); }

protected:
    /// As many as it needs are there or on their way. From now on taps wait, and so does the end of the level, until
    /// `Go` gives them free.
    virtual void OnFull() {}
    /// After each cube.
    virtual void ShowCount() = 0;
    /// The last one has landed: what it does once the board is at rest.
    virtual Routine Go() = 0;
    CollectorItems& Registry() const;
    float Filled() const { return std::min(1.f, float(count) / float(capacity)); }
    int Left() const { return std::max(0, capacity - count); }

    Hold taps, action;
    bool isFirstOfBurst = false;  // the next cube that lands
    MatchType color = MatchType::None;

private:
    int capacity = 1, order = 0;
    int count = 0, underWay = 0;
    bool isFull = false, isGoing = false;
};

}  // namespace game
