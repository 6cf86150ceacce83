#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/items/combos/ComboItem.h"

namespace game {

class GatheringLight;
class RadialBackdrop;

/// Two disco balls: clears the whole board in rings.
class DoubleDiscoBallItem : public ComboItem<SpecialItem, ItemType::DoubleDiscoBall, 8000> {
public:
    void SetComboGroup(const MatchGroup& group) override;
    Routine ExplodeCells() override;

    Ref<ParticleSystem> ExplodeParticle, RingParticle;
    Ref<Object> ExplodeContainer;
    Ref<Object> Dance;
    std::vector<Ref<SpriteRenderer>> Balls;  ///< in the dance, as they looked before
    Ref<GatheringLight> Light;
    Ref<RadialBackdrop> BackgroundSprite;

private:
    void HitRing(const std::vector<Cell*>& cells);
};

}  // namespace game
