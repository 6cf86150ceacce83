#pragma once
#include "game/board/controllers/BubbleController.h"
#include "game/items/mechanics/sending/EmitterItem.h"

namespace game {

/// Blows a bubble onto the board with each hit. All fish fall asleep when their goal has enough of them.
class FishItem : public EmitterItem, public ISleepingGenerator {
public:
    int BubblesPerThrow = 1;
    int HitsPerThrow = 1;

    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void UpdateView() override;
    ItemLook GetLook() const override { return {.Direction = looksLeft ? "left" : "right"}; }
    void ChangeSorting(Sorting sorting) override;
    void Sleep() override;

protected:
    void Emit() override { StartRoutine(Blow()); }
    int StillNeeded() const override { return CurrentLevel ? CurrentLevel->LeftBubbleCount() : 0; }

private:
    Routine Blow();
    void PlayThrow();

    bool looksLeft = false, isSleeping = false, isThrowing = false;
    int hits = 0;  // since the last throw
};

}  // namespace game
