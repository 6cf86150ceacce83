/*
 * Turns the start and end of a fall into tweens. The squashing listeners share one sequence,
 * deform: StartFall and EndFall kill the old one and open a new one, then DoHitAnimations of the
 * class at hand appends its steps through Squash. BounceOnFall leaves the shape alone and moves
 * the object itself.
 */
#include "game/playscreen/animations/FallListener.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr float MinCrashSpeed = 12, MaxCrashSpeed = 30;
constexpr float JumpEffect = 0.2f, MinimumBaseJump = 0.025f, CrashEffectForElastic = 40;
constexpr float Gravity = 40;

}  // namespace

// Appends one step, so deform must hold a fresh sequence. The width gets the inverse of the
// height, which keeps the area, and the shift by half the change keeps the lower edge of a centred
// shape in place: scale 0.9 at height 1 shifts by -0.05, to which jump is added.
void SquashAndStrechOnFall::Squash(float heightScale, float seconds, float jump, Ease ease)
{
    Object& shape = GetObject();
    float height = (heightScale - 1) * GetHeight() * 0.5f + jump;
    deform.Append(Tween::Scale(shape, {1 / heightScale, heightScale, 1}, seconds).SetEase(ease));
    deform.Join(Tween::LocalMoveY(shape, height, seconds).SetEase(ease));
}

void SquashAndStrechOnFall::StartFall()
{
    deform.Kill();
    deform = Sequence(GetObject());
    Squash(1.025f, 0.1f, 0, Ease::Linear);
}

void SquashAndStrechOnFall::EndFall(float crashSpeed)
{
    deform.Kill();
    deform = Sequence(GetObject());
    DoHitAnimations(crashSpeed);
}

void SquashAndStrechOnFall::DoHitAnimations(float crashSpeed)
{
    // Speed 21 gives k = 0.5: a squash to 0.9675, then a hop of 0.1 that rises for about 0.07 s.
    // At 12 or less k is 0 and the smallest hop, 0.025, remains.
    float k = std::clamp((crashSpeed - MinCrashSpeed) / (MaxCrashSpeed - MinCrashSpeed), 0.f, 1.f);
    Squash(0.98f - k / CrashEffectForElastic, 0.01f, 0, Ease::OutQuad);
    Squash(1, 0.03f, 0, Ease::InQuad);
    float jump = std::max(k * JumpEffect, MinimumBaseJump), seconds = std::sqrt(2 * jump / Gravity);
    deform.Append(Tween::LocalMoveY(GetObject(), jump, seconds).SetEase(Ease::OutQuad));
    deform.Append(Tween::LocalMoveY(GetObject(), 0, seconds).SetEase(Ease::InQuad));
}

void BalloonSquashAndStretchOnFall::DoHitAnimations(float crashSpeed)
{
    // Only the sign of the speed counts here, not its size.
    bool hitFromAbove = crashSpeed < 0;
    Squash(0.97f, hitFromAbove ? 0.04f : 0.06f, 0, Ease::OutQuad);
    Squash(hitFromAbove ? 1.05f : 1.02f, hitFromAbove ? 0.08f : 0.06f, 0, Ease::OutQuad);
    Squash(1, hitFromAbove ? 0.08f : 0.03f, 0, Ease::InQuad);
}

void GiftSquashAndStretchOnFall::DoHitAnimations(float)
{
    Squash(1, 0.01f, 0, Ease::InQuad);
}

void ToySquashOnFall::DoHitAnimations(float)
{
    Squash(0.9f, 0.08f, -0.05f, Ease::OutQuad);
    Squash(1.03f, 0.08f, 0.03f, Ease::InOutQuad);
    Squash(1, 0.08f, 0, Ease::OutQuad);
}

void ToySquashOnFall::BeGlad()
{
    deform.Kill();
    deform = Sequence(GetObject());
    Squash(0.8f, 0.1f, 0, Ease::OutQuad);
    Squash(1.1f, 0.08f, 0, Ease::InQuad);
    Squash(1, 0.03f, 0, Ease::OutQuad);
}

void BounceOnFall::StartFall()
{
    bounce.Kill();
}

void BounceOnFall::EndFall(float crashSpeed)
{
    bounce.Kill();
    Object& object = GetObject();
    // Speed 30 gives a height of 0.08 and 0.12 s for each way; the second bounce has a third of
    // both. Zero or a negative speed gives no bounce.
    float rest = object.Position().y, height = std::max(0.f, crashSpeed) * 0.08f / MaxCrashSpeed;
    float seconds = height * 1.5f;
    Sequence sequence(object);
    sequence.Append(Tween::MoveY(object, rest + height, seconds).SetEase(Ease::OutSine));
    sequence.Append(Tween::MoveY(object, rest, seconds).SetEase(Ease::InSine));
    sequence.Append(Tween::MoveY(object, rest + height / 3, seconds / 3).SetEase(Ease::OutSine));
    sequence.Append(Tween::MoveY(object, rest, seconds / 3).SetEase(Ease::InSine));
    bounce = sequence;
}

}  // namespace game
