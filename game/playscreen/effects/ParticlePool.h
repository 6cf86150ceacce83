#pragma once
#include "engine/scene/Template.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"

namespace game {

class Item;
class ParticlePlayer;

/// The short effects of the level scene, pooled. No rule waits for one, and without a screen there are none: every call
/// may return null.
class ParticlePool : public SceneSingleton<ParticlePool> {
public:
    // The effects that belong to no single kind of item.
    static const Template AnvilHitParticle, BombExplodeParticle, ComboCreationParticle, ComboHintParticle,
        DefaultExplosion, DiscoExplodeParticle, DiscoRayParticle, DiscoRayReachedParticle, DoubleBombExplodeParticle,
        RemainingMoveRayParticle, RemainingMoveReplaceParticle, RocketAndBombParticle, SolidColorExplosion,
        SpecialItemCreationParticle, SpecialItemPlaceParticle, BubbleExplosion, GroupShineParticle, LandingDust;

    /// Off where only the rules run.
    static inline PerStart<bool> ShowsEffects = true;

    /// At a world place. Without `play` the caller tints or sorts it and plays it then.
    static ParticlePlayer* PlayParticle(const Template& effect, Vec3 position, bool play = true);
    /// Moves with the item and ends with it.
    static ParticlePlayer* PlayParticle(const Template& effect, Item& owner, bool play = true);

    void Created() override;
};

}  // namespace game
