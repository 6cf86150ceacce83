#pragma once
#include <vector>

#include "game/board/grid/MatchGroup.h"
#include "game/items/base/SpecialItem.h"

namespace game {

/// What all combinations share, on top of the special that each derives from. One is made for the occasion, from the
/// specials that flew together, and destroyed after its blast.
template <class Base, ItemType Type, int BaseScore>
class ComboItem : public Base, public IComboItem {
public:
    ItemType GetItemType() const override { return Type; }
    int GetScore() const override { return BaseScore + comboMergeScores; }
    bool CanCastShadow() const override { return false; }
    void AddScore(int score) override { comboMergeScores += score; }
    void SetComboGroup(const MatchGroup& group) override
    {
        for (Cell* cell : group.AllCells)
            groupCells.push_back(cell->RejectFalls());
    }
    /// Shows only once the specials have flown together.
    void AfterPoolInit() override
    {
        Base::AfterPoolInit();
        this->ShowShape(false);
    }
    void OnExplodeSelf() override { this->ShowShape(true); }
    void OnBeforeRemove() override
    {
        Base::OnBeforeRemove();
        AcceptFallsInGroup();
    }
    void RemoveSelf() override { Item::RemoveSelf(); }

protected:
    /// The cells that the joined specials left stay empty until then.
    void AcceptFallsInGroup() { groupCells.clear(); }
    int comboMergeScores = 0;

private:
    std::vector<Hold> groupCells;
};

}  // namespace game
