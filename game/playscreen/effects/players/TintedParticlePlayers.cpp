/*
 * Paints effects in the colour of the piece they belong to. Each kind passes a constant table to
 * TintedParticlePlayer, whose SetColor turns the match colour into an index and uses it for both
 * tints and sprite frames. Two players stand apart: one has a single fixed colour, the other takes
 * any colour from its caller. Playing and recycling come from ParticlePlayer.
 */
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

// Yellow, red, blue, green, purple, orange.
constexpr EffectTints PotionTints{{Color{1, 0.85f, 0.1f}, Color{1, 0.18f, 0.18f}, Color{0, 0.65f, 1},
                                   Color{0.17f, 1, 0.17f}, Color{0.96f, 0.2f, 1}, Color{1, 0.5f, 0}},
                                  MatchType::Yellow},
    CrateTints{{Color::Rgb(0xFFE600), Color::Rgb(0xFF3124), Color::Rgb(0x29A7FF), Color::Rgb(0x5DFF29),
                Color::Rgb(0xD929FF), Color::Rgb(0xFF6E19)},
               MatchType::Orange},
    CrateLayerTints{{Color::Rgb(0xFFB500), Color::Rgb(0xEA2424), Color::Rgb(0x087CFF), Color::Rgb(0x12C71F),
                     Color::Rgb(0xB322FF), Color::Rgb(0xFF790F)},
                    MatchType::Orange},
    BalloonTints{{Color::Rgb(0xFFDC00), Color::Rgb(0xCD0519), Color{20 / 255.f, 150 / 255.f, 1.02f},
                  Color::Rgb(0x14B414), Color::Rgb(0xB414CD), Color::Rgb(0xFF5A00)},
                 MatchType::Orange},
    VaseTints{{Color::Rgb(0xFFDC00), Color::Rgb(0xCD0519), Color{20 / 255.f, 175 / 255.f, 1.02f}, Color::Rgb(0x14B414),
               Color::Rgb(0xB414CD)},
              MatchType::Yellow,
              5},
    SodaTints{{Color{1, 1, 0.22f}, Color{1, 0, 0}, Color{0, 0.62f, 1}, Color{0.17f, 1, 0.17f}, Color{0.96f, 0.2f, 1},
               Color{1, 0.5f, 0}},
              MatchType::Yellow};

}  // namespace

void TintedParticlePlayer::SetColor(MatchType color)
{
    // Colours at or past `Known` take the `Other` entry. The vase knows 5, so orange, index 5,
    // shows as yellow, index 0; its unfilled sixth tint is not read.
    int index = int(color) < tints.Known ? int(color) : int(tints.Other);
    // The tint replaces the system's whole colour list, and ColorAlpha replaces the tint's own
    // alpha.
    for (auto& system : ParticlesToPaint)
        if (system) system->colors = {tints.Colors[index].WithAlpha(ColorAlpha)};
    // Frames must follow the same colour order as the tints. A sheet too short for the index keeps
    // the sprites it had.
    for (const Sheet& sheet : Sheets)
        if (sheet.System && index < int(sheet.Frames.size())) sheet.System->sprites = {sheet.Frames[index]};
}

// The base keeps a reference to the table, not a copy. A new kind must therefore pass one that
// outlives its players, as these constants do.
PotionParticlePlayer::PotionParticlePlayer() : TintedParticlePlayer(PotionTints) {}
ColoredCrateExplodeParticlePlayer::ColoredCrateExplodeParticlePlayer() : TintedParticlePlayer(CrateTints) {}
ColoredCrateLayerRemovedParticlePlayer::ColoredCrateLayerRemovedParticlePlayer() : TintedParticlePlayer(CrateLayerTints)
{
}
// Shares its table with ColoredBalloonParticlePlayer, so a changed balloon tint shows in both.
EasterEggExplosionParticle::EasterEggExplosionParticle() : TintedParticlePlayer(BalloonTints) {}
VaseTransformParticlePlayer::VaseTransformParticlePlayer() : TintedParticlePlayer(VaseTints) {}
SodaBottleParticlePlayer::SodaBottleParticlePlayer() : TintedParticlePlayer(SodaTints) {}
ColoredBalloonParticlePlayer::ColoredBalloonParticlePlayer() : TintedParticlePlayer(BalloonTints) {}

// Takes no match colour: these balloons are pink whatever lies around them.
void BalloonParticlePlayer::SetColor()
{
    for (auto& system : ParticlesToPaint)
        if (system) system->colors = {Color::Rgb(0xFF4191)};
}

void EasterEggTransformationParticle::SetStartColors(Color color, int sortingOrder)
{
    if (!MainParticle) return;
    // Touches the main particle alone; other systems of the effect keep their colours and order.
    MainParticle->colors = {color};
    MainParticle->order = sortingOrder;
}

}  // namespace game
