/*
 * Sorts the board's items into lists by fireworks priority, once in a frame and only when a target
 * is asked for, and draws the rockets' targets from them. A rocket that gets a target is kept and
 * moved every update until it reports its arrival. The lists hold plain pointers, which is why
 * they are rebuilt in each frame that needs them.
 */
#include "game/board/controllers/FireworksController.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/items/base/Item.h"

namespace game {

bool FireworksController::IsUnderToy(const Cell& cell)
{
    if (FireworksController* controller = InstanceOrNull())
        for (const Ref<Item>& toy : controller->toys)
            if (Cell* at = toy ? toy->CurrentCell() : nullptr; at && at->X == cell.X && at->Y > cell.Y) return true;
    return false;
}

void FireworksController::PreparePriorityLists()
{
    latestUpdate = Clock::Frame();
    for (auto& list : priorities)
        list.clear();
    if (!grid) return;
    for (Cell* cell : grid->WalkOnExistings()) {
        // An item that belongs to the cell itself hides the one lying in it: only the former can
        // be a target.
        Item* item = cell->HasCellItem() ? cell->CellItem() : cell->CurrentItem();
        // A negative priority keeps the item out of the lists; the others are used as an index and
        // must stay below 6.
        if (int priority = item ? item->GetFireworksPriority() : -1; priority >= 0)
            priorities[priority].push_back(item);
    }
}

Item* FireworksController::GetRandomTargetItem()
{
    if (latestUpdate != Clock::Frame()) PreparePriorityLists();
    for (int from = 0; from < int(priorities.size()); ++from) {
        auto& list = priorities[from];
        std::erase_if(list, [](Item* item) { return item->ReCycled; });  // hit in this very frame
        if (list.empty()) continue;
        int index = Random::Range(0, int(list.size()));
        Item* item = list[index];
        // Being chosen may change the item's priority. One from list 1 that answers 3 moves to
        // list 3, so the next rocket of this frame prefers what is left in lists 0 to 2; a
        // negative answer takes it out.
        int to = item->SelectedByFireworks();
        if (to != from) {
            list.erase(list.begin() + index);
            if (to >= 0) priorities[to].push_back(item);
        }
        return item;
    }
    return nullptr;
}

void FireworksController::RegisterRocket(Component& rocket)
{
    auto& flying = dynamic_cast<IFireworksRocket&>(rocket);
    Item* item = GetRandomTargetItem();
    if (!item) {
        // Without a target the rocket is given back at once and does not enter `rockets`.
        flying.RecycleRocket();
        return;
    }
    rockets.push_back(rocket);
    flying.AimAt(item->GetFireworksTarget(), item->GetMasterCell() ? item->GetMasterCell() : item->CurrentCell());
}

void FireworksController::Update()
{
    if (SlowCheckTime::ShouldPass()) return;
    // Backwards, so that erasing an entry does not shift those still to be visited.
    for (int i = int(rockets.size()) - 1; i >= 0; --i) {
        auto* rocket = dynamic_cast<IFireworksRocket*>(rockets[i].Get());
        if (!rocket || rocket->UpdateRocket()) rockets.erase(rockets.begin() + i);
    }
}

}  // namespace game
