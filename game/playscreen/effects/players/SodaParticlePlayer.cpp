/*
 * Runs the bubbles of a soda bottle with one particle system. Created attaches the emitter to the
 * object, and Shake restarts it in a pale tint of the bottle's colour. Shake and ChangeSorting use
 * the system without a test, so Created must have run before them.
 */
#include "game/playscreen/effects/players/SodaParticlePlayer.h"

#include "engine/scene/Object.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr int Count = 12;
/// Where in the bottle they start, from its middle.
constexpr Vec2 Inside{0, 0.05f};
constexpr Vec2 Space{0.2f, 0.5f};

// Yellow, orange and None share the pale yellow of the default.
Color FizzOf(MatchType color)
{
    switch (color) {
        case MatchType::Red:
            return Color::Rgb(0xFFC8C8);
        case MatchType::Blue:
            return Color::Rgb(0xA9D3F0);
        case MatchType::Green:
            return Color::Rgb(0xCBFFCB);
        case MatchType::Purple:
            return Color::Rgb(0xFFABCC);
        default:
            return Color::Rgb(0xFFFFC8);
    }
}

}  // namespace

void SodaParticlePlayer::Created()
{
    // One description serves all bottles. Gravity is negative to drive the bubbles upwards, and
    // they follow the object so that a moving bottle keeps its fizz.
    static const Emitter Fizz{.Pictures = {"effects/bubble"},
                              .Place = Inside,
                              .Count = Count,
                              .Lifetime = {0.8f, 1.4f},
                              .Speed = {0, 0.12f},
                              .Size = {0.02f, 0.14f},
                              .Rotation = 0,
                              .Box = Space,
                              .Gravity = -0.36f,
                              .SizeOverLife = {0, 0.6f, 1, 1},
                              .FollowsObject = true};
    bubbles = AddEmitter(GetObject(), Fizz);
}

void SodaParticlePlayer::Shake(MatchType color)
{
    // Stopped before the tint changes, so that bubbles of the former colour do not mix with the
    // new ones.
    bubbles->Stop(true);
    bubbles->colors = {FizzOf(color)};
    bubbles->Play();
}

void SodaParticlePlayer::ChangeSorting(Sorting sorting)
{
    sorting.ApplyTo(*bubbles);
}

}  // namespace game
