#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/items/combos/ComboItem.h"
#include "game/items/specials/BombItem.h"

namespace game {

class GatheringLight;
class RadialBackdrop;

/// Two bombs: swells, trembles, and clears the square of 7 by 7 cells around it.
class DoubleBombItem : public ComboItem<BombItem, ItemType::DoubleBomb, 1000> {
public:
    void OnExplodeSelf() override;
    void ChangeSorting(Sorting) override {}
    void PlayExplodeParticle() override;
    Routine ExplodeCells() override;

    std::vector<Ref<ParticleSystem>> CloseParticles;  ///< until the swelling ends
    Ref<ParticleSystem> Sparks;
    Ref<SpriteRenderer> GlowSprite;
    Ref<Object> Shadow;
    Ref<RadialBackdrop> Backdrop;
    Ref<GatheringLight> Light;
};

}  // namespace game
