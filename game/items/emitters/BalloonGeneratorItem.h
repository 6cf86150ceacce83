#pragma once
#include "game/items/mechanics/sending/Delivery.h"
#include "game/items/mechanics/sending/GeneratorBasedItem.h"

namespace game {

/// Blows a balloon up with each hit and lets it fly onto the board.
class BalloonGeneratorItem : public GeneratorBasedItem {
public:
    BalloonGeneratorItem() : GeneratorBasedItem(ItemType::Balloon) {}

    void Setup(const ItemDescription& description) override;
    void Sleep() override;
    void UpdateView() override;
    ItemLook GetLook() const override { return {.Direction = looksLeft ? "left" : "right"}; }

protected:
    void PlayThrowAnimation(const std::vector<Cell*>& targets) override;

private:
    bool looksLeft = false, isSleeping = false;
};

/// A balloon on its way. Pooled.
class BalloonGeneratorThrowAnimation : public Delivery {
public:
    /// Rises out of the generator, then drifts to its cell.
    void Fly(const Cell& from, Cell& to, bool toTheLeft);

    Ref<SpriteRenderer> CurrentSpriteRenderer;
};

}  // namespace game
