#pragma once
#include <array>
#include <vector>

#include "game/board/grid/MorvexGrid.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// A rocket of the fireworks in flight.
struct IFireworksRocket {
    virtual ~IFireworksRocket() = default;
    /// `target` null: at the cell.
    virtual void AimAt(Item* target, Cell* cell) = 0;
    /// True when it has arrived.
    virtual bool UpdateRocket() = 0;
    virtual void RecycleRocket() = 0;
};

/// Knows the toys to be rescued and the fireworks in flight, chooses the rockets' targets by priority, and moves them.
class FireworksController : public SceneSingleton<FireworksController> {
public:
    void SetGrid(MorvexGrid& newGrid)
    {
        if (!grid) grid = &newGrid;
    }
    void RegisterToy(Item& toy) { toys.push_back(toy); }
    /// A toy stands higher in the cell's column.
    static bool IsUnderToy(const Cell& cell);
    /// The component is an `IFireworksRocket`.
    void RegisterRocket(Component& rocket);
    /// Null when nothing is worth a rocket.
    Item* GetRandomTargetItem();

    void Update() override;

private:
    void PreparePriorityLists();

    MorvexGrid* grid = nullptr;
    std::vector<Ref<Item>> toys;
    std::vector<Ref<Component>> rockets;
    std::array<std::vector<Item*>, 6> priorities;  // of one frame
    int latestUpdate = -1;
};

}  // namespace game
