#pragma once
#include <array>

#include "engine/drawing/Sprite.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"

namespace game {

/// Colours of an effect, by the colour of its piece.
struct EffectTints {
    std::array<Color, MatchColorCount> Colors;
    MatchType Other;  ///< how a piece without a colour, or with one that the effect lacks, looks
    int Known = MatchColorCount;
};

/// An effect in the colour of the piece that it belongs to. The kinds differ in their tints only.
class TintedParticlePlayer : public ParticlePlayer {
public:
    explicit TintedParticlePlayer(const EffectTints& tints) : tints(tints) {}

    void SetColor(MatchType color);

    std::vector<Ref<ParticleSystem>> ParticlesToPaint;
    float ColorAlpha = 1;
    /// Particles that look different in each colour: a picture for every colour that the effect knows.
    struct Sheet {
        Ref<ParticleSystem> System;
        std::vector<SpriteRef> Frames;
    };
    std::vector<Sheet> Sheets;

private:
    const EffectTints& tints;
};

class PotionParticlePlayer : public TintedParticlePlayer {
public:
    PotionParticlePlayer();
};
class ColoredCrateExplodeParticlePlayer : public TintedParticlePlayer {
public:
    ColoredCrateExplodeParticlePlayer();
};
class ColoredCrateLayerRemovedParticlePlayer : public TintedParticlePlayer {
public:
    ColoredCrateLayerRemovedParticlePlayer();
};
class EasterEggExplosionParticle : public TintedParticlePlayer {
public:
    EasterEggExplosionParticle();
};
class VaseTransformParticlePlayer : public TintedParticlePlayer {
public:
    VaseTransformParticlePlayer();
};
class ColoredBalloonParticlePlayer : public TintedParticlePlayer {
public:
    ColoredBalloonParticlePlayer();
};

class SodaBottleParticlePlayer : public TintedParticlePlayer {
public:
    SodaBottleParticlePlayer();
};

class BalloonParticlePlayer : public ParticlePlayer {
public:
    std::vector<Ref<ParticleSystem>> ParticlesToPaint;
    void SetColor();
};

class EasterEggTransformationParticle : public ParticlePlayer {
public:
    void SetStartColors(Color color, int sortingOrder);
};

}  // namespace game
