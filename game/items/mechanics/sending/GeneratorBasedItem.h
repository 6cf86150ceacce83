#pragma once
#include <vector>

#include "game/board/controllers/BubbleController.h"
#include "game/items/mechanics/sending/EmitterItem.h"

namespace game {

/// An emitter that throws new pieces of its goal onto the board. It falls asleep when those that stand there and those
/// on their way are enough.
class GeneratorBasedItem : public EmitterItem, public ISleepingGenerator {
public:
    explicit GeneratorBasedItem(ItemType generated) : GenerateItemType(generated) {}

    const ItemType GenerateItemType;
    int GenerateCount = 1;     ///< at most, each time
    int GenerateInverval = 1;  ///< hits from one time to the next

    void AfterPoolInit() override;
    /// Its pieces are ready before the first throw.
    void OnItemCreated(Level& level) override;

protected:
    void Emit() override;
    int StillNeeded() const override;
    /// Each cell is reserved. `OnThrowAnimationComplete` has to follow for each, whatever becomes of the flight.
    virtual void PlayThrowAnimation(const std::vector<Cell*>& targets) = 0;
    /// The piece takes its cell, in place of the cube there.
    static void OnThrowAnimationComplete(Cell& target, ItemType type);

private:
    Routine Generate();

    int hits = 0;
    bool isWaiting = false;
};

}  // namespace game
