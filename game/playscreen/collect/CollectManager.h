#pragma once
#include <array>
#include <vector>

#include "game/board/grid/Cell.h"
#include "game/core/SceneSingleton.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"

namespace game {

class CollectAnimation;

/// Where the flights of one frame to one goal come from: they leave column by column, from the side nearer the goal.
class CollectData {
public:
    /// Of the cells that they leave; unknown ones may be null.
    CollectData(const std::vector<Cell*>& cells, Vec3 target);

    int MinX = 1000, MaxX = -1000, MinY = 1000;
    bool StartFromLeft = true;
    /// The lowest row that takes part in a column.
    int MinYForX(int x) const { return minYForXs[x]; }

private:
    std::array<int, 9> minYForXs;
};

/// Gathers the flights of each frame and gives them their delays, late in it.
class CollectManager : public SceneSingleton<CollectManager> {
public:
    /// After the buttons.
    static constexpr int LateOrder = 50;

    void Register(CollectAnimation& flight);
    void LateUpdate() override;

private:
    std::array<std::vector<Ref<CollectAnimation>>, MorvexTopPanel::GoalSlots> collects;
    bool dirty = false;
};

}  // namespace game
