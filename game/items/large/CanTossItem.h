#pragma once
#include <array>

#include "game/items/base/SpriteBasedItem.h"

namespace game {

/// Nine cans on a stand over four cells. Everything that touches it knocks one off, as long as the level wants cans.
class CanTossItem : public SpriteBasedItem, public ICanExplodeAtLeast2 {
public:
    static constexpr int CanCount = 9;

    void AfterPoolInit() override;
    bool TryExplode(bool forceSameFrame) override { return ExplodeBy(*this, forceSameFrame); }
    bool ExplodeBy(Item& part, bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    /// Each rocket of the fireworks takes two.
    int GetLayerCount() const override { return (left + 1) / 2; }
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;
    void ChangeSorting(Sorting sorting) override;

    // A bomb takes two, even if it reaches only one of the cells.
    void MarkShouldExplodeAtLeast2() override { ++cellsHitByBomb; }
    void CheckIfExtraExplodeNeeded() override;

    /// In the order in which they go: from the top row, from the left.
    std::array<Ref<SpriteRenderer>, CanCount> Cans;

private:
    void KnockOffOne();
    void PlayKnock();
    void Shake();
    /// So long the win waits, for the can to be seen.
    void LetItBeSeen();

    int left = CanCount, knocks = 0, cellsHitByBomb = 0;
};

}  // namespace game
