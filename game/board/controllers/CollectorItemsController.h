#pragma once
#include <deque>
#include <map>
#include <vector>

#include "game/board/grid/MorvexGrid.h"
#include "game/core/SceneSingleton.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

/// What the registry needs to know of a piece that collects cubes of its colour.
struct ICollector {
    virtual ~ICollector() = default;
    virtual MatchType CollectedColor() const = 0;
    /// Of one colour, the lowest collects first.
    virtual int CollectOrder() const = 0;
    virtual bool IsAvailable() const = 0;
    /// Starts the cube's flight here; the cube itself is about to leave. `isSpecialItem`: it comes out of a merge.
    virtual void StartCollecting(Item& cube, Cell* from, bool isSpecialItem) = 0;
};

/// One kind of collector: who collects which colour, and in which order the full ones launch.
class CollectorItems {
public:
    /// Gives its id. The item is an `ICollector`.
    int Register(Item& item);
    void UnRegister(Item& item);
    /// Null when nobody collects the colour.
    Item* GetActiveItem(MatchType color);
    bool CanBeCollected(MatchType color) const { return items.contains(color); }

    void AddToQueue(int collectorId);
    void RemoveNextLaunchItem();
    /// Whose turn it is, -1 before the first.
    int NextExplodeId() const { return nextExplodeId; }
    int WaitingToLaunchCount() const { return int(launchQueue.size()); }

private:
    std::map<MatchType, std::vector<Ref<Item>>> items;  // in their order
    std::deque<int> launchQueue;
    int nextExplodeId = -1;
};

/// The blasters and walls of the level.
class CollectorItemsController : public SceneSingleton<CollectorItemsController> {
public:
    CollectorItems& GetBlasters() { return blasters; }
    CollectorItems& GetWalls() { return walls; }
    bool CanBeCollected(MatchType color) const { return blasters.CanBeCollected(color) || walls.CanBeCollected(color); }
    int NextCollectorId() { return collectorIds++; }

private:
    CollectorItems blasters, walls;
    int collectorIds = 0;
};

}  // namespace game
