#pragma once
#include <array>
#include <map>
#include <vector>

#include "game/board/grid/MorvexGrid.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// What all emitters of a kind have in common.
struct EmitterCounts {
    int IncomingRockets = 0;  ///< of fireworks
    int SentOut = 0;
};

/// Knows the items that throw others onto the board, and finds the cells that they throw at.
class ItemGeneratorController : public SceneSingleton<ItemGeneratorController> {
public:
    void SetGrid(MorvexGrid* newGrid) { grid = newGrid; }
    /// Resting cubes first, then moving ones, then empty cells. Null when there is none.
    Cell* GetRandomCell();
    /// Where a throw that was meant for the cell may land by now. Only cubes make way: whatever else has come there
    /// stays, and another cell is reserved instead, as long as there is one.
    Cell& GetLandingCell(Cell& target);

    /// The generator is an `ISleepingGenerator`.
    void RegisterGenerator(ItemType generated, Item& generator) { generators[generated].push_back(generator); }
    void SleepGenerators(ItemType generated);
    EmitterCounts& CountsOf(ItemType emitter) { return counts[std::size_t(emitter)]; }

private:
    static constexpr int FramesBetweenRebuilds = 10;
    enum Class { Settled, Moving, Empty, Classes, Unfit = Classes };
    static Class ClassOf(const Cell& cell);
    void Rebuild();

    MorvexGrid* grid = nullptr;
    std::array<std::vector<Cell*>, Classes> candidates;
    std::map<ItemType, std::vector<Ref<Item>>> generators;
    std::array<EmitterCounts, ItemTypeCount> counts;
    int latestFrame = -FramesBetweenRebuilds - 1;
};

}  // namespace game
