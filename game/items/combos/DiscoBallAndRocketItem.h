#pragma once
#include "game/items/combos/ComboItem.h"
#include "game/items/specials/DiscoBallItem.h"

namespace game {

/// A disco ball and a rocket: turns the cubes of its colour into rockets and fires them one after another.
class DiscoBallAndRocketItem : public ComboItem<DiscoBallItem, ItemType::DiscoBallAndRocket, 1250> {
public:
    bool CanRaiseScore() const override { return true; }
    bool ShouldBlockFalls() const override { return false; }
    bool ShouldRejectFallInside() const override { return false; }
    bool CanCastShadow() const override { return true; }
    void SetComboGroup(const MatchGroup& group) override;

protected:
    virtual SpecialItem* CreateSpecialItem(const Cell& cell);
    /// Between one special's end and the next one's start, and from the last one's end until all are taken back.
    virtual float SecondsBetween() const { return 0; }
    virtual float SecondsToRecycle() const { return 1; }

    Routine OnRayReached(LifeRef<Item> cube, LifeRef<ParticlePlayer> ray) override;
    Routine DoDiscoExpldoes(std::vector<LifeRef<Item>> caught) override;
    void DoDie(Holds holds) override;

private:
    Routine PlayDiscoExplodes();

    std::vector<LifeRef<SpecialItem>> changedItems;
};

/// A disco ball and a bomb: the same with bombs.
class DiscoBallAndBombItem : public DiscoBallAndRocketItem {
public:
    ItemType GetItemType() const override { return ItemType::DiscoBallAndBomb; }
    int GetScore() const override { return 1500 + comboMergeScores; }

protected:
    SpecialItem* CreateSpecialItem(const Cell& cell) override;
    float SecondsBetween() const override { return 0.1f; }
    float SecondsToRecycle() const override { return 0; }
};

}  // namespace game
