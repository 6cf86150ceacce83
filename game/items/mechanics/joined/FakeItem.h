#pragma once
#include "game/items/base/Item.h"
#include "game/levelfile/tiles/Footprint.h"

namespace game {

/// Stands in one of the other cells of a piece larger than one, and answers the board as its master does. It comes and
/// goes with its master, and is part of its template.
class FakeItem : public Item, public ICanExplodeAtLeast2 {
public:
    FakeItem(Item& master, CellOffset place) : Offset(place), master(master) {}

    CellOffset Offset;  ///< from the master's cell

    ItemType GetItemType() const override { return master->GetItemType(); }
    bool CanFall() const override { return false; }
    bool CanBeTapped() const override { return master->CanBeTapped(); }
    bool CanBeInsideBubble() const override { return master->CanBeInsideBubble(); }
    bool CanBeEffectedByDiscoBall() const override { return master->CanBeEffectedByDiscoBall(); }
    bool CanBeCollectedWithAnimation() const override { return master->CanBeCollectedWithAnimation(); }
    bool CanBeExplodedBySpecialItem() const override { return master->CanBeExplodedBySpecialItem(); }
    bool CanBeExplodedByBooster() const override { return master->CanBeExplodedByBooster(); }
    bool BoosterAnvilCanBeUsed() const override { return master->BoosterAnvilCanBeUsed(); }
    bool BoosterBoxingGloveCanBeUsed() const override { return master->BoosterBoxingGloveCanBeUsed(); }
    bool BoosterHammerCanBeUsed() const override { return master->BoosterHammerCanBeUsed(); }
    bool CanBeExplodedByBlaster() const override { return master->CanBeExplodedByBlaster(); }
    bool CanExplodeDueToExplodeInNeigbour(MatchType color) const override
    {
        return master->CanExplodeDueToExplodeInNeigbour(color);
    }

    bool TryExplode(bool forceSameFrame) override { return master->ExplodeBy(*this, forceSameFrame); }
    /// A hit without a direction comes from the side of this cell.
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    void InformToBeExplodedByMatch(MatchType color) override { master->InformToBeExplodedByMatch(color); }
    void MarkShouldExplodeAtLeast2() override;
    void CheckIfExtraExplodeNeeded() override;
    int GetLayerCount() const override { return master->GetLayerCount(); }
    void ExplodeByBlasterItem() override;

    int GetScore() const override { return master->GetScore(); }
    bool CanGenerateScoreOnEachTryExplode() const override { return master->CanGenerateScoreOnEachTryExplode(); }
    bool CanGenerateScoreWithoutExplode() const override { return master->CanGenerateScoreWithoutExplode(); }
    bool CanGenerateScoreThisTurn() const override { return master->CanGenerateScoreThisTurn(); }
    void CountOff() override { master->CountOff(); }

    void StartExplode() override { master->StartExplode(); }
    void StartCollect() override { master->StartCollect(); }
    void RemoveSelf() override { master->RemoveSelf(); }

    void ChangeSorting(Sorting) override {}
    Sorting GetSorting() const override { return {}; }
    ItemLook GetLook() const override { return master->GetLook(); }
    void PlayWrongMove() override { master->PlayWrongMove(); }
    /// If its master has given it one.
    bool CanCastShadow() const override;
    bool CanShadowDrop() const override { return master->CanShadowDrop(); }

    int GetFireworksPriority() const override { return master->GetFireworksPriority(); }
    int SelectedByFireworks() override { return master->SelectedByFireworks(); }
    void HitByFireworks() override { master->HitByFireworks(); }
    Item* GetFireworksTarget() override { return master->GetFireworksTarget(); }
    Vec3 GetFireworksPositionOffset() const override { return master->GetFireworksPositionOffset(); }

private:
    Ref<Item> master;
};

/// For the template of a large piece: one in each of its other cells.
void AddFakeItems(Item& master, std::span<const CellOffset> places);

}  // namespace game
