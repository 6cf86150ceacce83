/*
 * Puts together star and paper effects for celebrations. Paper gives the look that both confetti
 * effects share, and each then sets its own amount, speed and fall before AddEmitter attaches it
 * to the parent. The rain starts by itself, while the burst and the fountain are returned for the
 * caller to play.
 */
#include "game/playscreen/effects/Celebration.h"

#include "game/shell/effects/Emitter.h"

namespace game {

namespace {

Emitter Paper()
{
    return {.Pictures = {"effects/confetti_1", "effects/confetti_2", "effects/confetti_3", "effects/confetti_4"},
            .Size = {0.18f, 0.35f},
            .Spin = {-300, 300},
            .Colors = {Color::Rgb(0xFFC928), Color::Rgb(0xFF4B4B), Color::Rgb(0x2F9BFF), Color::Rgb(0x45C93A),
                       Color::Rgb(0xA04DFF), Color::Rgb(0xFF8A1F)},
            .AlphaOverLife = {1, 1, 1, 0}};
}

}  // namespace

ParticleSystem& AddStarBurst(Object& parent, int count, float speed, int order)
{
    // The slowest stars get 40% of the given speed: 10 gives a range of 4 to 10.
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
    Emitter paper = Paper();
    paper.Count = 40;
    // 50 a second for 3 seconds make 150 pieces besides the 40 of Count; the last can stay until
    // 7.5 seconds after the start.
    paper.PerSecond = 50;
    paper.Duration = 3;
    paper.Lifetime = {3, 4.5f};
    paper.Speed = {2, 7};
    paper.Box = {10, 0.5f};
    paper.Direction = 270;
    paper.DirectionSpread = 30;
    paper.Gravity = 4;
    paper.Drag = 0.9f;
    ParticleSystem& rain = AddEmitter(parent, paper, Layer::Dialogs, order);
    rain.GetObject().SetLocalPosition(place);
    rain.playsOnCreation = true;
    return rain;
}

ParticleSystem& AddConfettiFountain(Object& parent, int order)
{
    Emitter paper = Paper();
    paper.Count = 90;
    paper.Lifetime = {1.6f, 2.8f};
    paper.Speed = {6, 17};
    paper.Box = {4, 0.5f};
    paper.DirectionSpread = 50;
    // More than twice the rain's gravity, and more drag, to bring the much faster paper down
    // within its shorter life.
    paper.Gravity = 9;
    paper.Drag = 1.6f;
    return AddEmitter(parent, paper, Layer::Dialogs, order);
}

}  // namespace game
