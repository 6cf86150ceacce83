/*
 * Builds a character from a body and a separate arm and moves it with three endless tweens: hop,
 * wave and laugh. Add makes the parts and remembers the resting place and arm angle, Dance starts
 * the loops from these, and Disabled ends them and restores the rest.
 */
#include "game/playscreen/animations/finale/Dancer.h"

#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

namespace game {

namespace {

constexpr float PictureWidth = 4.2f, PictureHeight = 4.62f;

/// Where the waving arm is in its rest, in degrees: one hangs down, the others are up already.
constexpr float RaisedArm = 0, HangingArm = 140;

}  // namespace

Dancer& Dancer::Add(Object& parent, const std::string& character, Vec2 feet, Layer layer, int order)
{
    Object& object = Object::Create(character, &parent);
    object.SetLocalPosition(feet);
    auto& dancer = object.Add<Dancer>();
    dancer.calm = Sprites::Get("finale/" + character + "_body");
    dancer.happy = Sprites::Get("finale/" + character + "_body_happy");
    dancer.place = feet;
    // Any other name gets the raised arm.
    dancer.armRest = character == "rudno" ? HangingArm : RaisedArm;
    Object& arm = Object::Create("Arm", &object);
    SpriteRef picture = Sprites::Get("finale/" + character + "_arm");
    // The arm object stands at the picture's pivot, so that turning it swings the arm about that
    // point. A pivot of 0.7, 0.5 lies at 0.84, 2.31 from the feet.
    arm.SetLocalPosition({(picture->pivot.x - 0.5f) * PictureWidth, picture->pivot.y * PictureHeight});
    arm.Add<SpriteRenderer>(picture, layer, order);
    dancer.arm = arm;
    // The body covers the arm, so a dancer takes two drawing orders.
    dancer.body = Object::Create("Body", &object).Add<SpriteRenderer>(dancer.calm, layer, order + 1);
    return dancer;
}

void Dancer::Laugh(bool on)
{
    body->sprite = on ? happy : calm;
}

void Dancer::Dance(float delay)
{
    constexpr float Rise = 0.9f, HalfHop = 0.19f, Squash = 0.09f;
    Object& object = GetObject();
    const float ground = place.y;
    Sequence hop(object);
    // One hop lasts 0.65 s and a round of laughing 1.7 s, so the two drift apart.
    hop.Append(Tween::Scale(object, {1.12f, 0.86f, 1}, Squash).SetEase(Ease::OutQuad));
    hop.Append(Tween::LocalMoveY(object, ground + Rise, HalfHop).SetEase(Ease::OutQuad));
    hop.Join(Tween::Scale(object, {0.93f, 1.08f, 1}, HalfHop).SetEase(Ease::OutQuad));
    hop.Append(Tween::LocalMoveY(object, ground, HalfHop).SetEase(Ease::InQuad));
    hop.Append(Tween::Scale(object, {1.1f, 0.88f, 1}, Squash).SetEase(Ease::OutQuad));
    hop.Append(Tween::Scale(object, 1, Squash).SetEase(Ease::InOutQuad));
    hop.SetDelay(delay).SetLoops(-1);

    constexpr float Swing = 22, Wave = 0.16f;
    // Starts at one end of the swing: a rest of 140 swings between 118 and 162 degrees.
    arm->SetLocalRotation(armRest - Swing);
    Tween wave = Tween::Rotate(*arm, armRest + Swing, Wave).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);

    Sequence laugh(object);
    laugh.AppendInterval(0.6f);
    laugh.Call([self = Ref<Dancer>(this)] { self->Laugh(true); });
    laugh.AppendInterval(1.1f);
    laugh.Call([self = Ref<Dancer>(this)] { self->Laugh(false); });
    laugh.SetDelay(delay).SetLoops(-1);
    // Read only here, so DancesAlways must be set before Dance.
    if (!DancesAlways) return;
    for (Tween* part : std::initializer_list<Tween*>{&hop, &wave, &laugh})
        part->SetUnscaled();
}

void Dancer::Disabled()
{
    // The loops never end by themselves. The arm is an object of its own and needs its own kill;
    // place and scale are reset because a hop may be cut off in mid-air.
    Tween::KillAll(GetObject());
    if (arm) Tween::KillAll(*arm);
    GetObject().SetLocalPosition(place);
    GetObject().SetLocalScale(1);
}

}  // namespace game
