/*
 * Flies bubbles to cells that their senders have reserved, along a bent path for a fish and
 * straight for soap. Both flights first hand Carry the action that settles the bubble on its cell,
 * then animate, and at the end call Deliver before the object goes back to the pool.
 */
#include "game/items/emitters/BubbleAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "game/board/controllers/BubbleController.h"
#include "game/items/Kinds.h"
#include "game/items/base/Item.h"
#include "game/items/mechanics/sending/FlightPath.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr float OffsetX = 0.6f, StartScale = 0.4f, MinTime = 0.3f, MaxTime = 0.8f, AppearsAfter = 0.2f;
constexpr float LyingBack = 0.4f;  // of its height
constexpr int Steps = 10;

/// Bent to the side that the fish looks to.
FlightPath ArcTo(Vec3 from, Vec3 to, bool toTheLeft)
{
    // From (0, 0) to (0, 4), half is (0, 2): looking left gives a bend of 0.5 and a middle point
    // of (-1, 2), looking right gives (1, 2). For a downward flight the sign turns over, so the
    // bend stays on the same side.
    const Vec3 half = (to - from) * 0.5f;
    const float reach = half.Length(), bend = 0.5f * ((half.y > 0) == toTheLeft ? 1.f : -1.f);
    return FlightPath::Curve(from, from + half + Vec3{-half.y, half.x} * bend, to, Steps)
        .WithDuration(std::clamp(0.25f * reach, MinTime, MaxTime));
}

}  // namespace

void BubbleAnimation::Fly(Attempt& attempt, const Cell& from, Cell& to, bool toTheLeft)
{
    Carry(attempt, [to = Ref<Cell>(to)] {
        kinds::Fish.Resources.AudioClips[1].Play();
        to->ApplyReservedBubble({{0.9f, 0.9f, 1}, {1.2f, 0.9f, 1}, {1, 1.2f, 1}, One},
                                BubbleController::Instance().BubbleCount());
    });
    Object& bubble = GetObject();
    const Vec3 start = from.GetFrozenPosition() + Vec3{toTheLeft ? -OffsetX : OffsetX, 0}, end = to.GetFrozenPosition();
    const FlightPath path = ArcTo(start, end, toTheLeft);
    // With a path of 0.5 seconds the bubble appears at 0.2, takes off at 0.25 and lands at 0.75.
    // The last growth starts 0.1 after the take-off and ends with the path; MinTime keeps its
    // length above zero.
    const float takesOff = AppearsAfter + path.Duration() / Steps;
    bubble.SetPosition(start);
    bubble.SetLocalScale(0);
    Tilt->SetLocalScale({1, LyingBack, 1});
    Bubble->SetLocalScale(1);
    // Y starts one swing after X, so the bubble gets taller while it gets narrower.
    Tween::ScaleX(*Bubble, 1.2f, 0.1f).SetEase(Ease::Linear).SetLoops(-1, Loop::BackAndForth).SetDelay(AppearsAfter);
    Tween::ScaleY(*Bubble, 1.2f, 0.1f)
        .SetEase(Ease::Linear)
        .SetLoops(-1, Loop::BackAndForth)
        .SetDelay(AppearsAfter + 0.1f);

    Sequence flight(bubble);
    flight.Insert(AppearsAfter, Tween::Scale(bubble, 0.5f * StartScale, path.Duration() / Steps));
    flight.Insert(takesOff, path.Fly(bubble));
    flight.Insert(takesOff, Tween::ScaleY(*Tilt, 1, 0.3f));
    flight.Insert(takesOff, Tween::Scale(bubble, StartScale, 0.1f));
    flight.Insert(takesOff + 0.1f, Tween::Scale(bubble, 1, path.Duration() - 0.1f));
    flight.OnComplete([self = LifeRef<BubbleAnimation>(this), end] {
        if (self->LandingEffect) ParticlePool::PlayParticle(*self->LandingEffect, end);
        self->Deliver();
        ObjectPool::Recycle(self.Get());
    });
}

void SoapBubbleAnimation::Fly(Attempt& attempt, Vec3 from, Cell& to)
{
    Carry(attempt,
          [to = Ref<Cell>(to)] { to->ApplyReservedBubble({{1.2f, 0.9f, 1}, {1, 1.2f, 1}, {1.1f, 1, 1}, One}); });
    GetObject().SetPosition(from);
    // OutBack carries the bubble a little past its cell and back again.
    Tween::Move(GetObject(), to.GetFrozenPosition(), Random::Range(0.4f, 0.6f))
        .SetEase(Ease::OutBack)
        .OnComplete([self = LifeRef<SoapBubbleAnimation>(this)] {
            self->Deliver();
            ObjectPool::Recycle(self.Get());
        });
}

}  // namespace game
