#include "game/playscreen/effects/players/SodaParticlePlayer.h"

#include "engine/scene/Object.h"

namespace game {

namespace {

constexpr int Count = 12;
/// Where in the bottle they start, from its middle.
constexpr Vec3 Inside{0, 0.05f};
constexpr Vec2 Space{0.2f, 0.5f};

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
    Object& fizz = Object::Create("Fizz", &GetObject());
    fizz.SetLocalPosition(Inside);
    auto& system = fizz.Add<ParticleSystem>();
    bubbles = system;
    system.playsOnCreation = false;
    system.sprites = {Sprites::Get("effects/bubble")};
    system.bursts = {{0, Count}};
    system.duration = 0.05f;
    system.box = Space;
    system.inWorldSpace = false;
    system.lifetime = {0.8f, 1.4f};
    system.speed = {0, 0.12f};
    system.gravity = -0.36f;
    system.size = {0.02f, 0.14f};
    system.sizeOverLife = {0, 0.6f, 1, 1};
    system.alphaOverLife = {1, 1, 0};
}

void SodaParticlePlayer::Shake(MatchType color)
{
    bubbles->Stop(true);
    bubbles->colors = {FizzOf(color)};
    bubbles->Play();
}

void SodaParticlePlayer::ChangeSorting(Sorting sorting)
{
    sorting.ApplyTo(*bubbles);
}

}  // namespace game
