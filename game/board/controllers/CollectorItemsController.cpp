/*
 * Keeps collectors in sorted lists by colour and, apart from these, a queue of collector ids that
 * decides whose turn it is to launch.
 */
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
    auto& ofColor = items[AsCollector(item).CollectedColor()];
    auto orderOf = [](const Ref<Item>& other) { return AsCollector(*other).CollectOrder(); };
    // A newcomer goes behind those of equal order: into orders 1, 2, 3 another 2 is inserted at
    // index 2.
    ofColor.insert(std::ranges::upper_bound(ofColor, AsCollector(item).CollectOrder(), {}, orderOf), item);
    return CollectorItemsController::Instance().NextCollectorId();
}

void CollectorItems::UnRegister(Item& item)
{
    auto color = items.find(AsCollector(item).CollectedColor());
    if (color == items.end()) return;
    std::erase(color->second, &item);
    // `CanBeCollected` looks only for the key, and `GetActiveItem` reads the front, so an empty
    // list must not stay.
    if (color->second.empty()) items.erase(color);
}

Item* CollectorItems::GetActiveItem(MatchType color)
{
    auto found = items.find(color);
    if (found == items.end()) return nullptr;
    auto& ofColor = found->second;
    // Unavailable collectors are dropped for good, except the last one, so the result may itself
    // be unavailable.
    while (ofColor.size() > 1 && !AsCollector(*ofColor.front()).IsAvailable())
        ofColor.erase(ofColor.begin());
    return ofColor.front().Get();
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
    // When the queue runs empty, the id stays at the one launched last.
    if (!launchQueue.empty()) nextExplodeId = launchQueue.front();
}

}  // namespace game
