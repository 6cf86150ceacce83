#pragma once
#include <vector>

#include "game/board/grid/Cell.h"
#include "game/core/Hold.h"

namespace game {

class Level;

/// Lets jelly spread after a turn that did not hit any. Special items that are still acting put the decision off.
class JellyManager {
public:
    explicit JellyManager(Level& level) : level(level) {}

    /// Each that comes during play raises the goal; the level file has counted the others.
    void Add(Item& jelly);
    void Remove(Item& jelly);
    void Spread();
    void SpreadWithoutControl();
    void InformJellyExplode();
    /// A special item begins to act; `SpecialItemEnded` for each.
    void WaitSpecialItem() { ++specialItemsInAction; }
    void SpecialItemEnded(bool jellyExploded);
    bool AreThereSpecialItemsInAction() const { return specialItemsInAction > 0; }
    void ResetExplodeCounter() { jellyExplodedInTurn = -1; }
    void Disable() { disabled = true; }

private:
    Level& level;
    std::vector<Ref<Item>> items;
    int jellyExplodedInTurn = -1;
    int specialItemsInAction = 0;
    bool jellyExplodedInSpecialItemChain = false;
    bool disabled = false;
};

}  // namespace game
