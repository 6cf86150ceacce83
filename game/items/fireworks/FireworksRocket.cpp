/*
 * Flies one rocket from its box to a target and strikes there. Prepare stands it in the box,
 * TakeOff lights it and registers it with FireworksController, AimAt sets target and path, and a
 * tween then calls FlyOn until the rocket has arrived. The strike itself waits for UpdateRocket,
 * which delivers the action given to Carry; after a short wait for the trail the object goes back
 * to the pool. The hold taken in Prepare lasts through all of this and is let go in Disabled.
 */
#include "game/items/fireworks/FireworksRocket.h"

#include <cmath>
#include <numbers>

#include "game/board/falls/FallManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemParts.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr int FlyingOrder = 1603, Steps = 60;
constexpr float Speed = 10, Evened = 0.4f, Height = 5;
constexpr float IgnitionSeconds = 0.12f, TrailSeconds = 0.3f;
constexpr float FlyingScale = 1.15f, ShadowAlpha = 90 / 255.f;

/// How the rockets stand in their box.
constexpr struct {
    Vec3 Offset;
    float Degrees, Scale, Brightness;
} Slots[] = {{{0, -0.1f}, 0, 1, 1},
             {{-0.206f, -0.126f}, 13.273f, 0.814f, 0.784f},
             {{0.206f, -0.126f}, -13.273f, 0.814f, 0.784f}};

enum Sounds { Fly, Hit };

/// Swings up and away from the target's side, and comes down on it from beyond.
FlightPath ArcTo(Vec3 from, Vec3 to)
{
    // From (0, 0) to (5, 0), away is -2 and top is 5: the path leaves by way of (-2, 5) and comes
    // down by way of (7, 5). If the two are less than 2 apart sideways, 3 is used to make the loop
    // wider.
    float away = (std::abs(to.x - from.x) < 2 ? 3.f : 2.f) * (to.x > from.x ? -1.f : 1.f);
    float top = std::max(from.y, to.y) + Height;
    return FlightPath::Curve(from, {from.x + away, top}, {to.x - away, top}, to, Steps).WithSpeed(Speed, Evened);
}

}  // namespace

const Template FireworksRocket::Rocket("FireworksRocket", [](Object& object) {
    auto& rocket = object.Add<FireworksRocket>();
    rocket.Shadow = AddFlightShadow(object, {}, FlyingOrder);
    rocket.Shadow->sprite = Sprites::Get("items/fireworks_rocket");
    rocket.Picture = object.Add<SpriteRenderer>(Sprites::Get("items/fireworks_rocket"), Layer::Mechanics);
    Object& tail = Object::Create("Trail", &object);
    tail.SetLocalPosition({0, -0.4f});
    rocket.Trail =
        AddEmitter(tail, {.Pictures = {"effects/star", "effects/sparkle"},
                          .PerSecond = 60,
                          .Loops = true,
                          .Lifetime = {0.25f, 0.5f},
                          .Speed = {0.2f, 1},
                          .Size = {0.14f, 0.34f},
                          .Spin = {-300, 300},
                          .Colors = {Color::Rgb(0xFFD25A), Color::Rgb(0xFF6FD0), Color::Rgb(0x57D3FF), White},
                          .Light = 0.5f});
    rocket.Trail->playsOnCreation = false;
});

const Template FireworksRocket::Burst =
    Effect("FireworksBurst", {Flash(2.4f, 0.25f, White), Wave(2.6f, 0.35f, Color::Rgb(0xFFD25A)),
                              Sparkles(18, {Color::Rgb(0xFFD25A), Color::Rgb(0xFF6FD0), Color::Rgb(0x57D3FF), White})});

void FireworksRocket::Prepare(Attempt& to, Vec3 place, int slot)
{
    attempt = to;
    target = nullptr;
    targetCell = nullptr;
    hasArrived = false;
    busy = FallManager::StatAnimation();
    const auto& stand = Slots[slot];
    Object& object = GetObject();
    object.SetPosition(place + stand.Offset);
    object.SetLocalRotation(stand.Degrees);
    object.SetLocalScale(stand.Scale);
    Picture->SetEnabled(true);
    Picture->color = {stand.Brightness, stand.Brightness, stand.Brightness, 1};
    // Slot 0 stands in front: with three rockets the orders are 1606, 1605 and 1604.
    Picture->order = FlyingOrder + Count - slot;
    Shadow->SetEnabled(false);
}

Routine FireworksRocket::TakeOff()
{
    kinds::Fireworks.Resources.AudioClips[Fly].Play();
    co_await Seconds{IgnitionSeconds};
    Trail->Play();
    Shadow->SetEnabled(true);
    Shadow->color = Color{0, 0, 0, 0};
    Tween::Fade(*Shadow, ShadowAlpha, 0.1f).SetDelay(0.12f);
    Tween::Scale(GetObject(), FlyingScale, 0.1f);
    Tween::Tint(*Picture, White, 0.1f);
    FireworksController::Instance().RegisterRocket(*this);
}

void FireworksRocket::AimAt(Item* item, Cell* cell)
{
    target = item;
    targetCell = cell;
    end = FollowTarget();
    path = ArcTo(GetObject().Position(), end);
    Carry(*attempt, [self = Ref<FireworksRocket>(this)] { self->Strike(); });
    // Linear from 0 to the duration, so the number is the time flown in seconds. The end only sets
    // a flag, and UpdateRocket does the rest.
    Tween::Number(
        0, path.Duration(), path.Duration(),
        [self = LifeRef<FireworksRocket>(this)](float seconds) { self->FlyOn(seconds); }, this)
        .SetEase(Ease::Linear)
        .OnComplete([self = LifeRef<FireworksRocket>(this)] { self->hasArrived = true; });
}

Vec3 FireworksRocket::FollowTarget()
{
    Item* item = target.Get();
    // A recycled item may come back as another one, so it is let go for good and the last known
    // cell takes its place. While the item lives, its cell is kept up to date for that case.
    if (!item || item->ReCycled) {
        target = nullptr;
        return targetCell->GetFrozenPosition();
    }
    if (item->CurrentCell()) targetCell = item->CurrentCell();
    return item->GetObject().Position() + item->GetFireworksPositionOffset();
}

void FireworksRocket::FlyOn(float seconds)
{
    const float part = seconds / path.Duration();
    Object& object = GetObject();
    // The shift grows with the flight: if the target has dropped by 1, the rocket is 0.5 lower at
    // half-way and the full 1 at the end, so it arrives without a jump.
    const Vec3 before = object.Position(), now = path.At(seconds) + (FollowTarget() - end) * part;
    object.SetPosition(now);
    // Flying straight up is 90 degrees and has to give a rotation of 0, hence the -90. A tiny step
    // has no usable direction and keeps the old rotation.
    if ((now - before).Length() > 0.0001f)
        object.SetLocalRotation(std::atan2(now.y - before.y, now.x - before.x) * 180 / std::numbers::pi_v<float> - 90);
    // 0 at both ends and 0.5 at half-way, as if the rocket were highest there.
    const float drop = 0.5f * (1 - 2 * std::abs(part - 0.5f));
    Shadow->GetObject().SetPosition(now - Vec3{0, drop});
}

bool FireworksRocket::UpdateRocket()
{
    if (!hasArrived) return false;
    Deliver();
    Picture->SetEnabled(false);
    Shadow->SetEnabled(false);
    Trail->Stop();
    StartRoutine(LeaveAfterTrail());
    return true;
}

void FireworksRocket::Strike()
{
    // Brings targetCell up to date and drops a recycled target before either is used.
    FollowTarget();
    const Vec3 place = targetCell->GetFrozenPosition();
    MorvexGrid& grid = *targetCell->CurrentGrid;
    if (Item* item = target.Get()) {
        item->InformToBeExplodedBySpecialItem(nullptr, Direction::None);
        item->HitByFireworks();
        // For such an item the cell explodes twice, here and once more below.
        if (dynamic_cast<ICanExplodeAtLeast2*>(item)) grid.ExplodeCell(targetCell.Get());
    }
    grid.ExplodeCell(targetCell.Get(), nullptr, true);
    ParticlePool::PlayParticle(Burst, place);
    kinds::Fireworks.Resources.AudioClips[Hit].Play();
}

Routine FireworksRocket::LeaveAfterTrail()
{
    co_await Seconds{TrailSeconds};
    RecycleRocket();
}

void FireworksRocket::RecycleRocket()
{
    ObjectPool::Recycle(this);
}

void FireworksRocket::Disabled()
{
    Delivery::Disabled();
    // Released here and not at the strike, so a rocket disabled in mid-flight lets go as well.
    busy.Release();
}

}  // namespace game
