/*
 * Builds one flying half of a rocket and moves it off the screen. Add makes the picture, fire and
 * trail for one direction and leaves them hidden; Fly shows them and runs the flight, and Hide
 * ends it. The head hits nothing itself, so its pace has to match the sweep of the rocket that
 * owns it.
 */
#include "game/items/specials/RocketHead.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "game/items/base/SpecialItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

/// In front of what it bursts.
constexpr int HeadOrder = EffectsOrder + 100;
/// Units beyond the edge of the screen.
constexpr float OutOfSight = 2;

struct Way {
    int x, y;
    const char* picture;
    float degrees;  // of its fire, which is drawn behind a head that flies left
};
// The fire's picture reaches to the right at 0 degrees, which is behind a head that flies left. A
// head that flies up needs it below, hence -90.
constexpr Way Ways[] = {{-1, 0, "items/rocket_half_left", 0},
                        {1, 0, "items/rocket_half_right", 180},
                        {0, 1, "items/rocket_half_up", -90},
                        {0, -1, "items/rocket_half_down", 90}};

}  // namespace

RocketHead& RocketHead::Add(Object& parent, int stepX, int stepY)
{
    Object& object = Object::Create("RocketHead", &parent);
    auto& head = object.Add<RocketHead>();
    head.StepX = stepX;
    head.StepY = stepY;
    Object& picture = Object::Create("Picture", &object);
    head.Picture = picture;
    picture.SetActive(false);
    for (const Way& way : Ways) {
        if (way.x != stepX || way.y != stepY) continue;
        picture.Add<SpriteRenderer>(Sprites::Get(way.picture), Layer::Mechanics, HeadOrder + 2);
        Object& fire = Object::Create("Fire", &picture);
        fire.SetLocalRotation(way.degrees);
        // Against the direction of flight: for a head that flies right, the fire sits at x = -0.3
        // and the trail at -1.9.
        fire.SetLocalPosition(Vec3(float(-stepX), float(-stepY)) * 0.3f);
        auto& flame = fire.Add<SpriteRenderer>(Sprites::Get("effects/rocket_flame"), Layer::Mechanics, HeadOrder + 1);
        flame.effect.additive = 0.5f;
        Object& trail = Object::Create("Trail", &picture);
        trail.SetLocalRotation(way.degrees);
        trail.SetLocalPosition(Vec3(float(-stepX), float(-stepY)) * 1.9f);
        trail.Add<SpriteRenderer>(Sprites::Get("effects/rocket_trail"), Layer::Mechanics, HeadOrder).effect.additive =
            0.9f;
    }
    // Sits on the head's object, not below Picture, so hiding the picture doesn't stop it and Hide
    // has to do both.
    head.TrailParticle = AddEmitter(object,
                                    {.Pictures = {"effects/smoke", "effects/sparkle"},
                                     .PerSecond = 110,
                                     .Duration = 1.2f,
                                     .Lifetime = {0.25f, 0.6f},
                                     .Speed = {0.2f, 1.1f},
                                     .Size = {0.22f, 0.5f},
                                     .Spin = {-180, 180},
                                     .Radius = 0.12f,
                                     .Colors = {White, Color::Rgb(0xFFE9A0), Color::Rgb(0xFFB347)},
                                     .SizeOverLife = {0.6f, 1, 0.5f},
                                     .AlphaOverLife = {0.9f, 0.5f, 0},
                                     .Light = 0.5f},
                                    HeadOrder);
    return head;
}

// Positions are local to the parent, with one unit to a cell. The first leg ends on the middle of
// the neighbouring cell after secondsToNextCell; from there each cell takes SecondsPerCell.
void RocketHead::Fly(float offset, float secondsToNextCell)
{
    const Vec3 step{float(StepX), float(StepY)};
    Object& object = GetObject();
    object.SetLocalPosition(step * offset);
    if (!Picture) return;
    Picture->SetActive(true);
    if (TrailParticle) TrailParticle->Play();
    const Vec3 at = object.Position();
    // Distance from the head, already moved by its offset, to the edge of the screen it flies
    // towards.
    const float way = StepX > 0   ? CameraHelper::RightX() - at.x
                      : StepX < 0 ? at.x - CameraHelper::LeftX()
                      : StepY > 0 ? CameraHelper::TopY() - at.y
                                  : at.y - CameraHelper::BottomY();
    // With 2 units left to the edge it flies 4 cells past the first one. The minimum of 1 keeps it
    // moving forwards for a positive time, even if it starts far outside the screen.
    const float cells = std::max(1.f, way + OutOfSight);
    Sequence flight(object);
    flight.Append(Tween::LocalMove(object, step, secondsToNextCell).SetEase(Ease::Linear));
    flight.Append(
        Tween::LocalMove(object, step * (1 + cells), cells * SpecialItem::SecondsPerCell).SetEase(Ease::Linear));
    // The head may be destroyed before the flight is over, so it is held by a reference that can
    // be tested.
    flight.OnComplete([head = Ref<RocketHead>(this)] {
        if (head) head->Hide();
    });
}

// Also called for heads that never flew, when the rocket comes from the pool or is removed.
void RocketHead::Hide()
{
    if (Picture) Picture->SetActive(false);
    if (TrailParticle) TrailParticle->Stop();
}

}  // namespace game
