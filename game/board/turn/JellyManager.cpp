/*
 * Keeps the jellies on the board and decides whether one spreads. Without special items in action,
 * InformJellyExplode notes the turn and Spread compares it with the current one. While special
 * items act, both do nothing, and the last SpecialItemEnded decides for the whole chain.
 */
#include "game/board/turn/JellyManager.h"

#include "engine/core/Random.h"
#include "game/board/level/Level.h"
#include "game/items/cubes/SolidColorItem.h"
#include "game/items/obstacles/IJelly.h"

namespace game {

void JellyManager::Add(Item& jelly)
{
    items.push_back(jelly);
    if (level.TurnNo() > 0) level.IncreaseGoal(ItemType::Jelly);
}

void JellyManager::Remove(Item& jelly)
{
    // Drops references to items that are gone along with this one.
    std::erase_if(items, [&](const Ref<Item>& item) { return !item || item == &jelly; });
}

void JellyManager::InformJellyExplode()
{
    if (!AreThereSpecialItemsInAction()) jellyExplodedInTurn = level.TurnNo();
}

void JellyManager::Spread()
{
    if (!disabled && !AreThereSpecialItemsInAction() && jellyExplodedInTurn != level.TurnNo()) SpreadWithoutControl();
}

// With two special items in action, of which only the first hit jelly, the first call just
// remembers the hit; the second brings the count to 0, finds the hit and does not spread.
void JellyManager::SpecialItemEnded(bool jellyExploded)
{
    --specialItemsInAction;
    jellyExplodedInSpecialItemChain |= jellyExploded;
    if (specialItemsInAction > 0) return;
    specialItemsInAction = 0;
    // The exchange comes first, so the mark is cleared for the next chain even when spreading is
    // disabled.
    if (!std::exchange(jellyExplodedInSpecialItemChain, false) && !disabled) {
        SpreadWithoutControl();
        jellyExplodedInTurn = level.TurnNo();  // once a turn is enough
    }
}

// Picks one pair of jelly and neighbour at random from the first list that has any. A cell beside
// two jellies is listed twice and so is twice as likely within its list. An empty cell counts as
// ordinary.
void JellyManager::SpreadWithoutControl()
{
    struct Way {
        Ref<Item> Jelly;
        Cell* To;
    };
    // In the order of preference: ordinary, showing a hint, special.
    std::vector<Way> ways[3];
    for (const Ref<Item>& jelly : items) {
        Cell* from = jelly ? jelly->CurrentCell() : nullptr;
        if (!from || from->HasCellItem()) continue;
        for (Cell* to : from->GetCachedNeigbours(false)) {
            if (to->HasCellItem() || to->ReservedForGeneratorItem()) continue;
            Item* item = to->CurrentItem();
            if (item && !item->CanBeCapturedByJelly()) continue;
            auto* cube = dynamic_cast<SolidColorItem*>(item);
            ways[cube && cube->IsHinted() ? 1 : item && item->IsSpecialItem() ? 2 : 0].push_back({jelly, to});
        }
    }
    for (auto& list : ways) {
        if (list.empty()) continue;
        Way& way = list[Random::Range(0, int(list.size()))];
        if (auto* jelly = dynamic_cast<IJelly*>(way.Jelly.Get())) jelly->PlayJellySpread(*way.To);
        return;
    }
}

}  // namespace game
