#pragma once
#include <vector>

#include "engine/drawing/particles/ParticleSystem.h"
#include "game/Prelude.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

/// An effect that goes back to its pool by itself once its particles have died out.
class ParticlePlayer : public Component {
public:
    Ref<ParticleSystem> MainParticle;            ///< decides when the effect is over
    std::vector<Ref<ParticleSystem>> Particles;  ///< all that play, the main ones among them
    bool Acting = false;
    bool CreatedFromPool = false;

    virtual void Play();
    virtual void DoRecycleControl();
    virtual void DoRecycle();
    virtual void DoStop();
    /// No new particles; those that fly finish.
    void SoftStop();
    void HardStop();
    /// Stays where it is when its owner moves away.
    void PlayWithoutParent();

    void Update() override;
};

/// An effect whose bursts can be made larger or smaller for one time.
class BurstModifierParticlePlayer : public ParticlePlayer {
public:
    std::vector<Ref<ParticleSystem>> BurstModifierParticles;
    /// Times the template's own counts, until it is recycled.
    void SetParticleCount(float multiplier);
    void DoRecycle() override;

private:
    void CountBursts(float multiplier);
    std::vector<std::vector<ParticleSystem::Burst>> bursts;  // the template's own
};

/// The burst of a colour cube.
class SolidColorParticlePlayer : public BurstModifierParticlePlayer {
public:
    Ref<ParticleSystem> Cube, Glow, BigPieces, CubeFragments, SmokeParticle;

    void SetColor(ItemType cube);
    void EnableSmokeParticle(bool on);
};

/// An effect in two parts that is sorted with its item.
class SortingParticlePlayer : public ParticlePlayer {
public:
    Ref<Renderer> FirstParticle, SecondParticle;
    void SetOrder(Layer layer, int order);
};

/// Particles with shadows that fly alike: those in `Shadows` belong together in pairs.
class ShadowParticlePlayer : public ParticlePlayer {
public:
    std::vector<Ref<ParticleSystem>> Shadows;
    void Play() override;
};

}  // namespace game
