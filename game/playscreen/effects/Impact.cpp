/*
 * Pushes pieces aside and lets them spring back, shakes the current camera and raises dust under
 * landed pieces. `Play` and `Sweep` each give `Shake` a rule for a single item; it starts the
 * tremble, walks the cells of the active level and applies the rule, which ends in `Spring`. Only
 * the item's inner container is moved, so its own object keeps its place. The tremble lives on the
 * camera's object and fades frame by frame.
 */
#include "game/playscreen/effects/Impact.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/board/falls/FallAnimation.h"
#include "game/board/level/LevelBuilder.h"
#include "game/items/base/SpecialItem.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

constexpr float Push = 0.22f;             // units, right beside the blast
constexpr float SecondsPerCell = 0.018f;  // of the wave that runs outwards

void Spring(Item& item, Vec2 push, float delay)
{
    Object* shape = item.RelativeContainer.Get();
    // A container away from zero is already in motion, perhaps from an earlier blast. A second
    // spring on top would pull against the first, so the item is passed over.
    if (!shape || item.IsFalling || item.Kind->Traits.LooksJoined || shape->LocalPosition() != Vec3()) return;
    Sequence spring(*shape);
    spring.AppendInterval(delay);
    spring.Append(Tween::LocalMove(*shape, push, 0.06f).SetEase(Ease::OutQuad));
    spring.Append(Tween::LocalMove(*shape, {}, 0.28f).SetEase(Ease::OutBack, 2.5f));
}

void PushAway(Item& item, Vec3 center, float reach)
{
    const Vec2 way = Vec2(item.GetObject().Position()) - Vec2(center);
    const float distance = way.Length();
    // Leaves out the piece in the middle, and with it a distance of 0, which has no direction.
    // With a reach of 4, a piece 1 unit away is pushed by 0.22 * 0.75 = 0.165 after 0.018 seconds.
    if (distance > reach || distance < 0.5f) return;
    Spring(item, way.Normalized() * (Push * (1 - distance / reach)), distance * SecondsPerCell);
}

/// Of pieces that come down together only the lowest has.
bool HasFirmGround(const Cell& cell)
{
    constexpr double Together = 0.25;  // seconds
    const Cell* below = cell.FirstExistingBottomCell.Get();
    if (!below || !below->HasItem()) return true;
    const Item& item = *below->CurrentItem();
    const FallAnimation* fall = item.CurrentFallAnimation();
    // A piece below that landed less than 0.25 seconds ago counts as part of the same fall, so the
    // one above it raises no dust.
    return !item.IsFalling && !(fall && Clock::Time() - fall->LandedAt() < Together);
}

template <class Push>
void Shake(float tremble, Push push)
{
    if (!ParticlePool::ShowsEffects) return;
    if (Camera* camera = CameraHelper::CurrentCamera.Get()) camera->GetObject().GetOrAdd<Tremble>().Add(tremble);
    if (Level* level = LevelBuilder::ActiveLevel())
        for (Cell* cell : level->CurrentGrid->WalkOnExistings())
            if (cell->HasItem()) push(*cell->CurrentItem());
}

}  // namespace

void Impact::Play(Vec3 center, float reach, float tremble)
{
    Shake(tremble, [=](Item& item) { PushAway(item, center, reach); });
}

void Impact::Sweep(Vec3 start, bool isColumn, float tremble)
{
    Shake(tremble, [=](Item& item) {
        constexpr float Reach = 2.5f;
        const Vec3 way = item.GetObject().Position() - start;
        const float along = std::fabs(isColumn ? way.y : way.x), aside = isColumn ? way.x : way.y;
        if (std::fabs(aside) < 0.5f || std::fabs(aside) > Reach) return;
        // `copysign` keeps the side: at -1 beside the way the push is -0.22 * 0.6 = -0.132.
        const float push = std::copysign(Push * (1 - std::fabs(aside) / Reach), aside);
        Spring(item, isColumn ? Vec2{push, 0} : Vec2{0, push}, along * SpecialItem::SecondsPerCell);
    });
}

void Impact::Land(const Cell& cell, float speed)
{
    constexpr float Slowest = 11, Fastest = 26, Feet = -0.5f;
    if (speed < Slowest || !HasFirmGround(cell)) return;
    auto* dust =
        ParticlePool::PlayParticle(ParticlePool::LandingDust, cell.GetFrozenPosition() + Vec3{0, Feet, 0}, false);
    if (!dust) return;
    // Speed 11 gives scale 0.6, 18.5 gives 0.9, and from 26 on it stays 1.2.
    const float weight = std::min(1.f, (speed - Slowest) / (Fastest - Slowest));
    dust->GetObject().SetLocalScale(0.6f + 0.6f * weight);
    dust->Play();
}

void Tremble::Add(float more)
{
    // The stronger one wins; blasts at the same time do not add up.
    strength = std::max(strength, more);
}

void Tremble::LateUpdate()
{
    if (strength <= 0) return;
    constexpr float FadePerSecond = 9;
    strength *= std::exp(-FadePerSecond * Clock::Delta());
    if (strength < 0.004f) strength = 0;
    const float time = float(std::fmod(Clock::Time(), 1000));
    const Vec3 next{std::sin(time * 71) * strength, std::sin(time * 93 + 1) * strength};
    // Takes back the last offset before adding the new one, so other movement of the camera is
    // kept and nothing drifts. In the frame where `strength` drops to 0, `next` is zero and the
    // view returns to its place.
    GetObject().SetLocalPosition(GetObject().LocalPosition() - offset + next);
    offset = next;
}

}  // namespace game
