#pragma once
#include <vector>

#include "game/board/grid/MorvexGrid.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// Someone who can be told that nothing more is needed.
struct ISleepingGenerator {
    virtual ~ISleepingGenerator() = default;
    virtual void Sleep() = 0;
};

/// Finds free cells for the bubbles that fish throw, and counts the bubbles of the level.
class BubbleController : public SceneSingleton<BubbleController> {
public:
    int BubbleCount() const { return bubbleCount; }
    void IncreaseBubbleCount() { ++bubbleCount; }
    void SetGrid(MorvexGrid* newGrid) { grid = newGrid; }

    /// Null when every cell is taken. No cell is given twice in a frame.
    Cell* GetRandomCell();
    /// Removes the cells that can take no bubble.
    static void KeepAvailableCells(std::vector<Cell*>& cells);

    /// The item is an `ISleepingGenerator`.
    void AddBubbleGeneratorItem(Item& item) { generators.push_back(item); }
    void TrySleepGenerators();

private:
    MorvexGrid* grid = nullptr;
    std::vector<Cell*> available;
    std::vector<Ref<Item>> generators;
    int latestFrame = -1;
    int bubbleCount = 0;
};

}  // namespace game
