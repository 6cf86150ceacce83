#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/items/combos/ComboItem.h"

namespace game {

class RadialBackdrop;

/// Two disco balls: clears the whole board in rings.
class DoubleDiscoBallItem : public ComboItem<SpecialItem, ItemType::DoubleDiscoBall, 8000> {
public:
    Routine ExplodeCells() override;

    Ref<ParticleSystem> ExplodeParticle, RingParticle;
    Ref<Object> ExplodeContainer;
    std::vector<Ref<Object>> Balls;
    Ref<RadialBackdrop> BackgroundSprite;

private:
    void HitRing(const std::vector<Cell*>& cells);
};

}  // namespace game
