#include "game/playscreen/effects/Celebration.h"

namespace game {

ParticleSystem& AddStarBurst(Object& parent, int count, float speed, int order)
{
    auto& burst = Object::Create("Burst", &parent).Add<ParticleSystem>();
    burst.sprites = {Sprites::Get("effects/star"), Sprites::Get("effects/sparkle")};
    burst.colors = {Color::Rgb(0xFFD23E), White, Color::Rgb(0xFFF3B0)};
    burst.playsOnCreation = false;
    burst.bursts = {{0, count}};
    burst.lifetime = {0.5f, 1};
    burst.speed = {0.4f * speed, speed};
    burst.drag = 2;
    burst.gravity = 2;
    burst.size = {0.2f, 0.5f};
    burst.spin = {-200, 200};
    burst.SetOrder(Layer::Dialogs, order);
    return burst;
}

ParticleSystem& AddConfetti(Object& parent, Vec3 place, int order)
{
    Object& object = Object::Create("Confetti", &parent);
    object.SetLocalPosition(place);
    auto& rain = object.Add<ParticleSystem>();
    rain.sprites = {Sprites::Get("effects/confetti_1"), Sprites::Get("effects/confetti_2"),
                    Sprites::Get("effects/confetti_3"), Sprites::Get("effects/confetti_4")};
    rain.colors = {Color::Rgb(0xFFC928), Color::Rgb(0xFF4B4B), Color::Rgb(0x2F9BFF),
                   Color::Rgb(0x45C93A), Color::Rgb(0xA04DFF), Color::Rgb(0xFF8A1F)};
    rain.box = {10, 0.5f};
    rain.duration = 3;
    rain.perSecond = 50;
    rain.bursts = {{0, 40}};
    rain.lifetime = {3, 4.5f};
    rain.speed = {2, 7};
    rain.direction = 270;
    rain.directionSpread = 30;
    rain.gravity = 4;
    rain.drag = 0.9f;
    rain.size = {0.18f, 0.34f};
    rain.rotation = {0, 360};
    rain.spin = {-240, 240};
    rain.alphaOverLife = {1, 1, 1, 0};
    rain.SetOrder(Layer::Dialogs, order);
    return rain;
}

}  // namespace game
