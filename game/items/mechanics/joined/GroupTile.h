#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "game/items/base/SpriteBasedItem.h"
#include "game/items/mechanics/joined/Outline.h"

namespace game {

/// Connected cells, one step left, right, up or down from another, each followed to its end before the next. The first
/// is the start.
std::vector<Cell*> FindConnected(Cell& start, const std::function<bool(const Cell&)>& belongs);

/// A piece that covers as many touching cells as the level wants: each tile takes its own hits, and all leave together.
/// They are linked when the board is built; one that a wall still covers is a member, too.
class GroupTile : public SpriteBasedItem {
public:
    void AfterPoolInit() override;
    void OnBoardBuilt(Cell& start) override;
    /// Uncovered: draws its outline again.
    void UpdateView() override;
    void ChangeSorting(Sorting sorting) override;

    game::Outline Outline;

protected:
    /// The first one is where the group began.
    const std::vector<LifeRef<GroupTile>>& Members() const { return *members; }
    /// Where it stands, also below a wall.
    Cell* PlaceOnBoard() const { return place.Get(); }

private:
    void ShowOutline();
    bool IsTogetherWith(const Cell* cell) const;

    std::shared_ptr<std::vector<LifeRef<GroupTile>>> members;
    Ref<Cell> place;
};

}  // namespace game
