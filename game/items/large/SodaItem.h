#pragma once
#include <vector>

#include "game/items/base/SpriteBasedItem.h"
#include "game/items/mechanics/joined/HitMerger.h"

namespace game {

class SodaParticlePlayer;

/// A crate of bottles over four cells. A group beside it takes the bottle of its colour, a blast any of them. The mixed
/// crate holds one bottle of each colour, the coloured one four of the same.
class SodaItem : public SpriteBasedItem {
public:
    struct Bottle {
        MatchType Color = MatchType::None;
        Ref<Object> Shape;
        Ref<SpriteRenderer> Picture;
        Ref<SodaParticlePlayer> Fizz;
    };

    void Setup(const ItemDescription& description) override;
    void AfterPoolInit() override;
    ItemType GetItemType() const override { return ItemType::Soda; }

    bool CanExplodeDueToExplodeInNeigbour(MatchType color) const override;
    void InformToBeExplodedByMatch(MatchType color) override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override { return ExplodeBy(*this, forceSameFrame); }
    bool ExplodeBy(Item& part, bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    bool CanGenerateScoreThisTurn() const override { return isMixed || tookBottle; }
    int GetLayerCount() const override { return int(bottles.size()); }
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }

    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;
    void ChangeSorting(Sorting sorting) override;
    ItemLook GetLook() const override;

    Ref<SpriteRenderer> Front;  ///< hides the feet of the bottles

private:
    void AddBottle(MatchType color, Vec3 place);
    std::size_t ChooseBottle() const;
    void TakeOut(std::size_t index);

    std::vector<Bottle> bottles;  ///< from the back to the front
    bool isMixed = true;
    /// Of the group that hits it; None for a blast.
    MatchType hitBy = MatchType::None;
    HitMerger merger{HitMerger::Window::Stays};
    /// The hit to come belongs to an earlier one. A forced hit only heeds this for special items.
    enum class Repeat { None, OfSpecial, OfOther } repeat = Repeat::None;
    bool tookBottle = true;
};

}  // namespace game
