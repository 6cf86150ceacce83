/*
 * Builds the disco ball's pictures and effects and hands them to the fields that DiscoBallItem
 * works with. What shows only during the explosion hangs below one "Working" object, so that
 * StartSpinning can switch on and scale it as a whole. Colours are only a starting point here:
 * SetTintColor later replaces the ball's picture and shifts the hue of the rays.
 */
#include "game/items/specials/DiscoBallParts.h"

#include "game/items/base/ItemParts.h"
#include "game/items/specials/DiscoBallItem.h"
#include "game/items/specials/DiscoRayRotate.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/shell/effects/BrelmShine.h"

namespace game {

void AddDiscoBall(DiscoBallItem& ball)
{
    Object& shape = AddShape(ball, "items/disco_neutral");
    Object& working = Object::Create("Working", &shape);
    // Stays off until StartSpinning; AfterPoolInit and OnBeforeRemove switch it off again.
    working.SetActive(false);
    ball.UseParticle = working;
    ball.Backdrop = RadialBackdrop::Add(ball.GetObject());

    Object& rays = Object::Create("Rays", &working);
    // 18 times five is 90 degrees a second, one full turn in 4 s.
    rays.Add<DiscoRayRotate>().speed = 18;
    auto& light = rays.Add<SpriteRenderer>(Sprites::Get("effects/light_burst"), Layer::Mechanics);
    // Red, because the values in HueColor are meant for pictures drawn in red.
    light.color = Color::Rgb(0xFF5A4A);
    light.effect.additive = 1;
    ball.SpeedEffectColor = rays.Add<BrelmFxColorChange>();
    Object& spinning = Object::Create("Spinning", &working);
    spinning.Add<BrelmShine>().AnimationSpeedReduction = 0.5f;  // turned itself, its light would come from below
    ball.ExplodeSpriteRenderer = spinning.Add<SpriteRenderer>(Sprites::Get("items/disco_neutral"), Layer::Mechanics);
    ball.Light = GatheringLight::Add(working, White, 4.5f, 0);
    // Loops for as long as the ball works, so it needs the Stop in OnBeforeRemove.
    ball.StartAnimationParticle = AddEmitter(working, {.Pictures = {"effects/sparkle"},
                                                       .PerSecond = 22,
                                                       .Duration = 1,
                                                       .Loops = true,
                                                       .Lifetime = {0.3f, 0.6f},
                                                       .Speed = {1, 2.5f},
                                                       .Size = {0.2f, 0.42f},
                                                       .Radius = 0.4f,
                                                       .SizeOverLife = {0, 1, 0},
                                                       .Light = 0.6f,
                                                       .FromEdge = true});
    // Runs for 0.65 s, the same as the last wait before the burst in ExplodeCells. Each ring
    // shrinks from 4 to 0.8 while it fades in, which looks like light being drawn into the ball.
    ball.StartExplodeParticle = AddEmitter(working, {.Pictures = {"effects/ring"},
                                                     .PerSecond = 9,
                                                     .Duration = 0.65f,
                                                     .Lifetime = 0.3f,
                                                     .Size = 4,
                                                     .SizeOverLife = {1, 0.2f},
                                                     .AlphaOverLife = {0, 0.8f},
                                                     .Light = 1});
}

}  // namespace game
