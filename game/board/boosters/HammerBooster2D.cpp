/*
 * Flies the hammer to a cell, swings it and calls back at the moment of the blow. PlayIn goes on
 * until the panel it shakes has come to rest; PlayOut only returns the leaving tween, which the
 * caller must await before the hammer is destroyed.
 */
#include "game/board/boosters/HammerBooster2D.h"

#include "game/board/boosters/ToolPicture.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/ShakeAnimation.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

// About 0.044 seconds a unit, so 8 units take 0.35 seconds.
constexpr float SecondsForUnit = 0.35f * 0.125f;
/// Of the flight's last part, which springs in.
constexpr float SpringDistance = 0.6f, SpringTime = 1.4f, StrikeStartsAt = 0.4f;
constexpr float RaiseTime = 0.45f, StrikeTime = 0.283f;
/// Degrees: the head points up before the blow, and lies on the cell after it.
constexpr float Raised = -45, Struck = 52;
/// From the cell that the head hits to the middle of the hammer.
constexpr Vec3 Grip{0.4f, 0.6f, 0};

}  // namespace

HammerBooster2D& HammerBooster2D::Make(Vec3 position)
{
    Object& object = Object::Create("Hammer");
    object.SetPosition(position);
    AddToolPicture(object, "boosters/tool_hammer", true);
    return object.Add<HammerBooster2D>();
}

Routine HammerBooster2D::PlayIn(Vec3 target, std::function<void()> hit)
{
    co_await NextFrame{};
    AudioManager::Play(AudioTag::BoosterHammerEnter, PlayMode::Frame);
    Object& object = GetObject();
    Vec3 end = target + Grip, way = end - object.Position();
    // Stops 0.6 short of the end on the straight line, where the spring takes over: a way of 6
    // units is flown for 5.4. The length test avoids dividing by zero when the hammer is already
    // there.
    Vec3 nearby = way.Length() > 1e-5f ? end - way * (SpringDistance / way.Length()) : end;
    float flightTime = (nearby - object.Position()).Length() * SecondsForUnit;
    Sequence flight(*this);
    flight.Append(Tween::Move(object, nearby, flightTime).SetEase(Ease::Linear));
    flight.Append(Tween::Move(object, end, SpringTime).SetEase(Ease::OutElastic));
    // The swing begins 0.4 seconds into the spring and takes 0.733, so the blow lands before the
    // 1.4 seconds of springing are over.
    co_await Seconds{flightTime + StrikeStartsAt};

    AudioManager::Play(AudioTag::BoosterHammerUse, PlayMode::Frame);
    Sequence strike(*this);
    strike.Append(Tween::Rotate(object, Raised, RaiseTime).SetEase(Ease::OutSine));
    strike.Append(Tween::Rotate(object, Struck, StrikeTime).SetEase(Ease::InBack));
    co_await Seconds{RaiseTime + StrikeTime};

    if (hit) hit();
    ParticlePool::PlayParticle(ParticlePool::AnvilHitParticle, target);
    Impact::Play(target, 4, 0);
    const auto& panels = LevelBuilder::Instance().ShakePanels;
    // With no panel to shake, the routine ends right after the blow.
    if (panels.empty()) co_return;
    Kept<ShakeAnimation> shake = ShakeAnimation::Shake(*panels.back(), 0.08f, 0.3f, 0.3f);
    co_await Until{[shake] { return shake->IsShakedCompleted; }};
}

Tween HammerBooster2D::PlayOut(Vec3 start)
{
    AudioManager::Play(AudioTag::BoosterHammerExit, PlayMode::Frame);
    // Ends 3 below the given start; from ToolStart, that is 2 below the bottom of the view.
    return Tween::Move(GetObject(), start - Vec3{1.23f, 3, 0}, 0.5f).SetEase(Ease::InBack);
}

}  // namespace game
