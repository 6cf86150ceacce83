#pragma once
#include "engine/audio/Audio.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/items/base/SpecialItem.h"
#include "game/shell/effects/BrelmFxColorChange.h"

namespace game {

class GatheringLight;
class ParticlePlayer;
class RadialBackdrop;

/// How a picture drawn in red is turned into another colour.
struct HueColor {
    int ChangeHue = 360;  ///< degrees
    float ColorSaturation = 1, Brightness = 1;

    static const HueColor& Of(MatchType color);
};

/// Sends a ray to every cube of its colour, holds them until the last one is caught, and bursts them all at once.
class DiscoBallItem : public SpecialItem {
public:
    /// Added to a cell's place where a ray starts, and to its target's.
    static constexpr Vec3 ParticleStartOffset{0.2f, -0.2f, 0}, ParticleEndOffset{0.15f, -0.2f, 0};

    /// The colour that it removes. None looks orange.
    MatchType EffectiveItemType = MatchType::None;
    void SetTintColor(MatchType color);

    void Setup(const ItemDescription& description) override;
    ItemType GetItemType() const override { return ItemType::DiscoBall; }
    int GetScore() const override { return 1000; }
    bool CanCastShadow() const override { return true; }
    ItemLook GetLook() const override { return {.Colors = {EffectiveItemType}}; }
    void AfterPoolInit() override;
    void OnItemCreated(Level& level) override;
    void OnBeforeRemove() override;
    void RemoveSelf() override { Item::RemoveSelf(); }
    void ChangeSorting(Sorting sorting) override;
    void PlaySpecialItemCreationAnimation() override;
    Routine ExplodeCells() override;

    /// Shown while it works: what spins, shines and gathers.
    Ref<Object> UseParticle;
    Ref<RadialBackdrop> Backdrop;
    Ref<GatheringLight> Light;
    Ref<SpriteRenderer> ExplodeSpriteRenderer;
    Ref<BrelmFxColorChange> SpeedEffectColor;
    Ref<ParticleSystem> StartAnimationParticle, StartExplodeParticle;

protected:
    struct Holds {
        Hold Falls, Mechanic;
    };
    /// Hits what the rays have caught.
    virtual Routine DoDiscoExpldoes(std::vector<LifeRef<Item>> caught);
    /// Raises the score and leaves; the board waits for as long as the holds are kept.
    virtual void DoDie(Holds holds);
    /// What a ray does to its target: catches it until the rays have ended.
    virtual Routine OnRayReached(LifeRef<Item> target, LifeRef<ParticlePlayer> ray);
    /// Where a target stands by now: the board may fall under the rays. Null once it has left.
    static Cell* CellOf(const LifeRef<Item>& target);
    bool RaysEnded() const { return raysEnded; }

    static constexpr float RayFlight = 0.2f;

private:
    std::vector<LifeRef<Item>> FindTargets() const;
    LifeRef<ParticlePlayer> SendRay(const Cell* target, Vec3 from, float pitch);
    void StartSpinning();
    Routine Die(Holds holds);

    bool raysEnded = false;
    Ref<AudioSource> raySounds;
};

}  // namespace game
