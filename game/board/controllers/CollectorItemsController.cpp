#include "game/board/controllers/CollectorItemsController.h"

#include <algorithm>

#include "game/items/base/Item.h"

namespace game {

namespace {

ICollector& AsCollector(Item& item)
{
    return dynamic_cast<ICollector&>(item);
}

}  // namespace

int CollectorItems::Register(Item& item)
{
    ICollector& collector = AsCollector(item);
    items[collector.CollectedColor()][collector.CollectOrder()] = item;
    return CollectorItemsController::Instance().NextCollectorId();
}

void CollectorItems::UnRegister(Item& item)
{
    ICollector& collector = AsCollector(item);
    auto color = items.find(collector.CollectedColor());
    if (color == items.end()) return;
    color->second.erase(collector.CollectOrder());
    if (color->second.empty()) items.erase(color);
}

Item* CollectorItems::GetActiveItem(MatchType color)
{
    auto found = items.find(color);
    if (found == items.end()) return nullptr;
    auto& ordered = found->second;
    Item* first = ordered.begin()->second.Get();
    if (ordered.size() > 1 && (!first || !AsCollector(*first).IsAvailable())) {
        ordered.erase(ordered.begin());
        first = ordered.begin()->second.Get();
    }
    return first;
}

void CollectorItems::AddToQueue(int collectorId)
{
    if (std::find(launchQueue.begin(), launchQueue.end(), collectorId) != launchQueue.end()) return;
    launchQueue.push_back(collectorId);
    nextExplodeId = launchQueue.front();
}

void CollectorItems::RemoveNextLaunchItem()
{
    if (launchQueue.empty()) return;
    launchQueue.pop_front();
    if (!launchQueue.empty()) nextExplodeId = launchQueue.front();
}

void CollectorItems::Reset()
{
    items.clear();
    launchQueue.clear();
    nextExplodeId = -1;
}

void CollectorItemsController::Reset()
{
    collectorIds = 0;
    blasters.Reset();
    walls.Reset();
}

}  // namespace game
