#include "game/playscreen/effects/Celebration.h"

#include "game/shell/effects/Emitter.h"

namespace game {

ParticleSystem& AddStarBurst(Object& parent, int count, float speed, int order)
{
    return AddEmitter(parent,
                      {.Pictures = {"effects/star", "effects/sparkle"},
                       .Count = count,
                       .Lifetime = {0.5f, 1},
                       .Speed = {0.4f * speed, speed},
                       .Size = {0.2f, 0.5f},
                       .Rotation = 0,
                       .Spin = {-200, 200},
                       .Gravity = 2,
                       .Drag = 2,
                       .Colors = {Color::Rgb(0xFFD23E), White, Color::Rgb(0xFFF3B0)}},
                      Layer::Dialogs, order);
}

ParticleSystem& AddConfetti(Object& parent, Vec2 place, int order)
{
    static const Emitter Paper{
        .Pictures = {"effects/confetti_1", "effects/confetti_2", "effects/confetti_3", "effects/confetti_4"},
        .Count = 40,
        .PerSecond = 50,
        .Duration = 3,
        .Lifetime = {3, 4.5f},
        .Speed = {2, 7},
        .Size = {0.18f, 0.34f},
        .Spin = {-240, 240},
        .Box = {10, 0.5f},
        .Direction = 270,
        .DirectionSpread = 30,
        .Gravity = 4,
        .Drag = 0.9f,
        .Colors = {Color::Rgb(0xFFC928), Color::Rgb(0xFF4B4B), Color::Rgb(0x2F9BFF), Color::Rgb(0x45C93A),
                   Color::Rgb(0xA04DFF), Color::Rgb(0xFF8A1F)},
        .AlphaOverLife = {1, 1, 1, 0}};
    ParticleSystem& rain = AddEmitter(parent, Paper, Layer::Dialogs, order);
    rain.GetObject().SetLocalPosition(place);
    rain.playsOnCreation = true;
    return rain;
}

}  // namespace game
