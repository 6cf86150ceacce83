/*
 * Holds the ways in which a piece can fly to its goal and picks one by item kind. Each strategy
 * counts the flight at the goal, sets the curve with SetCurve, and then runs a Sequence for scale,
 * turn and timing beside a separate tween from CurveToGoal. The two share only CurveDuration, so
 * the parts of the sequence are sized to end about when the curve does; then the goal decreases
 * and the flight goes back to the pool. Callbacks hold the flight as a LifeRef and test it, since
 * it may end before they run.
 */
#include "game/playscreen/collect/CollectStrategies.h"

#include <cmath>

#include "engine/core/Random.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

using Flight = LifeRef<CollectAnimation>;

/// A quarter of the way towards the goal, and never straight up.
float SideOffset(float x, float targetX)
{
    // Subtracted from x by SetCurve, so it points towards the goal. From x = 4 to a goal at 0 the
    // offset is 1 and the bend lies at 3; from 1 to 0 it would be 0.25 and is widened to 0.6.
    float offset = 0.25f * (x - targetX);
    return offset < 0 ? std::min(offset, -0.6f) : std::max(offset, 0.6f);
}

/// From there to the goal, bent at a height.
void SetCurve(CollectAnimation& flight, Vec3 from, float middleHeight, float secondsForUnit)
{
    Vec3 middle{from.x - SideOffset(from.x, flight.TargetPosition.x), middleHeight, from.z};
    flight.MiddlePoint = middle;
    // Time follows the length of the two straight legs, which is at least that of the curve. Legs
    // of 2 and 8 units at 0.045 s take 0.45 s.
    flight.CurveDuration = ((from - middle).Length() + (flight.TargetPosition - middle).Length()) * secondsForUnit;
}

void FinishFlight(const Flight& flight)
{
    if (!flight) return;
    flight->MoveCompleted();
    flight->DoRecycle();
}

std::function<void()> Finish(CollectAnimation& flight)
{
    return [flight = Flight(flight)] { FinishFlight(flight); };
}

std::function<void()> StartCurve(CollectAnimation& flight, Ease ease, Tween jump = {})
{
    return [flight = Flight(flight), ease, jump]() mutable {
        // The jump and the curve both write the position, so the jump has to stop first.
        // CurveToGoal then starts from wherever the jump left the piece.
        jump.Kill();
        if (flight) flight->CurveToGoal(ease);
    };
}

void PlaySound(ItemType character, int index)
{
    const ItemResources* resources = ItemResourcesManager::GetResources(character);
    // A kind without resources or with too few clips stays silent.
    if (resources && index < int(resources->AudioClips.size())) resources->AudioClips[index].Play();
}

/// Springs up, and is stopped where it is when the curve begins.
Tween Jump(Object& object, float toY, float seconds, float delay = 0)
{
    return Tween::MoveY(object, toY, seconds).SetEase(Ease::OutElastic).SetDelay(delay);
}

/// A short drop, then a curve to the goal. The higher pieces of a column drop further.
struct DefaultCollectStrategy : ICollectStrategy {
    static constexpr float SpeedEffect = 0.045f, DropSpeed = 0.075f, ColumnDelay = 0.035f, ShortestDrop = 1.8f;

    void StartAnimation(CollectAnimation& flight) const override
    {
        flight.CountAtGoal();
        Object& object = flight.GetObject();
        Vec3 from = object.Position();
        // With YDelay 2 the drop is 3.8 units and takes 0.285 s; the lowest piece drops 1.8 in
        // 0.135 s. The speed is the same, so the pieces of a column leave for the goal one after
        // another, lowest first.
        float drop = flight.YDelay + ShortestDrop;
        Vec3 end{from.x, from.y - drop, from.z};
        SetCurve(flight, end, end.y - (flight.YDelay + 0.5f), SpeedEffect);
        float dropTime = drop * DropSpeed, whole = dropTime + flight.CurveDuration;
        Sequence line(flight);
        line.Append(Tween::Move(object, end, dropTime).SetEase(Ease::Linear));
        line.Call(dropTime, [flight = Flight(flight)] {
            if (!flight) return;
            flight->UpdateSortingAfterDownAnimation();
            flight->CurveToGoal(Ease::OutQuad);
        });
        // Lasts for drop and curve together. The curve is not part of the sequence, so this tween
        // is what holds OnComplete back until the piece has arrived.
        line.Insert(0, Tween::Scale(object, flight.GoalImageScale, whole).SetEase(Ease::Linear));
        line.SetDelay(flight.XDelay * ColumnDelay).OnComplete(Finish(flight));
    }
};

/// Grows on its way, as if it came towards the player.
struct DuckCollectStrategy : ICollectStrategy {
    void StartAnimation(CollectAnimation& flight) const override
    {
        flight.CountAtGoal();
        Object& object = flight.GetObject();
        Vec3 from = object.Position();
        SetCurve(flight, from, from.y - (flight.YDelay + 0.5f), 0.045f);
        flight.UpdateSortingAfterDownAnimation();
        // There is no drop here. The three steps below take 0.4, 0.2 and 0.4 of the curve's time,
        // so growing and shrinking end with it.
        flight.CurveToGoal(Ease::OutQuad);
        float time = flight.CurveDuration, scale = flight.GoalImageScale;
        Sequence line(flight);
        line.Append(Tween::Scale(object, scale * 3.3334f, 0.4f * time).SetEase(Ease::OutQuad));
        line.AppendInterval(0.2f * time);
        line.Append(Tween::Scale(object, scale, 0.4f * time).SetEase(Ease::InQuad));
        line.OnComplete(Finish(flight));
    }
};

/// Pops out spinning.
struct CarrotCollectStrategy : ICollectStrategy {
    void StartAnimation(CollectAnimation& flight) const override
    {
        flight.CountAtGoal();
        flight.UpdateSortingAfterDownAnimation();
        // The landing below hides the sprite for a while; a flight cut short in that time would
        // otherwise come out of the pool invisible.
        if (flight.CollectSpriteRenderer) flight.CollectSpriteRenderer->SetEnabled(true);
        Object& object = flight.GetObject();
        Vec3 from = object.Position();
        SetCurve(flight, from, from.y - (flight.YDelay + 0.5f), 0.055f);
        int turned = Random::Range(0, 90);
        object.SetPosition({from.x, from.y + 0.7f, from.z});
        object.SetLocalScale(0.48f);
        object.SetLocalRotation(float(turned));
        Tween jump = Jump(object, from.y + 3, 1.5f);
        Tween::Rotate(object, Random::Range(0, 10) < 6 ? 360 : -360, 0.4f).SetRelative().SetEase(Ease::OutSine);
        Sequence line(flight);
        line.Append(Tween::Scale(object, 0.8f, 0.15f));
        line.Call(0.65f, StartCurve(flight, Ease::OutSine, jump));
        // Takes back the random start angle. From 30 degrees, a turn of 360 and then -30 ends at
        // 360, which is upright.
        line.Insert(0.6f, Tween::Rotate(object, float(-turned), flight.CurveDuration).SetRelative());
        line.OnComplete([flight = Flight(flight)] {
            if (!flight) return;
            // The goal decreases at once, but the hidden object stays for another 0.5 s. Recycling
            // stops an attached particle, so this gives it time to fade.
            flight->MoveCompleted();
            if (flight->CollectSpriteRenderer) flight->CollectSpriteRenderer->SetEnabled(false);
            Tween::After(
                0.5f,
                [flight] {
                    if (!flight) return;
                    if (flight->CollectSpriteRenderer) flight->CollectSpriteRenderer->SetEnabled(true);
                    flight->DoRecycle();
                },
                flight.Get());
        });
    }
};

struct PenguinCollectStrategy : ICollectStrategy {
    static constexpr float ScaleUp = 1.3f, ScaleDuration = 0.2f;

    void StartAnimation(CollectAnimation& flight) const override
    {
        flight.CountAtGoal();
        PlaySound(ItemType::Penguin, 0);
        flight.UpdateSortingAfterDownAnimation();
        Object& object = flight.GetObject();
        Vec3 from = object.Position(), way = flight.TargetPosition - from;
        // Higher pieces dip less: with YDelay 0 the bend lies 2 below the start, with YDelay 2
        // only 1 below.
        SetCurve(flight, from, from.y - 2 + 0.5f * flight.YDelay, 0.055f);
        object.SetLocalScale(0.8f);
        Tween jump = Jump(object, from.y + 1, 1.5f);
        float time = flight.CurveDuration;
        Sequence line(flight);
        line.Append(Tween::Scale(object, ScaleUp, ScaleDuration));
        line.AppendInterval(0.5f);
        line.Append(Tween::Scale(object, 1, 0.85f * time).SetEase(Ease::InQuad));
        line.Append(Tween::Scale(object, 0.8f, 0.05f * time).SetEase(Ease::OutQuad));
        line.Insert(0, Tween::Rotate(object, way.x < 0 && way.y > 0 ? -8 : 8, 0.2f).SetEase(Ease::OutBack));
        line.Call(0.65f, StartCurve(flight, Ease::InSine, jump));
        // Starts and ends with the curve and keeps the sequence open for it. With a curve of 0.6 s
        // the scaling is over at 1.24 s, the curve and this turn at 1.25 s.
        line.Insert(0.65f, Tween::Rotate(object, 1, time).SetEase(Ease::InQuad));
        line.OnComplete(Finish(flight));
    }
};

/// Nobody needs them once enough birds are on their way.
void ClearBirdHouses(const Level& level)
{
    if (!level.IsGoalCompleted(ItemType::Bird)) return;
    for (Cell* cell : level.CurrentGrid->WalkOnExistings())
        if (Item* house = cell->FindItem(ItemType::BirdHouse)) house->StartExplode();
}

struct BirdCollectStrategy : ICollectStrategy {
    static constexpr float Start = -0.35f, Hang = 0.45f;

    void StartAnimation(CollectAnimation& flight) const override
    {
        flight.CountAtGoal();
        // Comes after CountAtGoal, so this bird is already counted when the goal is asked.
        ClearBirdHouses(*flight.CurrentLevel());
        PlaySound(ItemType::BirdHouse, 0);
        flight.UpdateSortingAfterDownAnimation();
        Object& object = flight.GetObject();
        Vec3 from = object.Position();
        SetCurve(flight, from, from.y - 2 + 0.5f * flight.YDelay, 0.055f * 0.7f);
        object.SetLocalScale(0.8f);
        object.SetPosition({from.x, from.y + Start, from.z});
        // The target lies 0.85 to 1.65 below the cell, so this spring goes down, not up.
        Tween jump = Jump(object, from.y + Start + Random::Range(-1.3f, -0.5f), 1.35f, 0.03f);
        float time = flight.CurveDuration;
        Sequence line(flight);
        line.Append(Tween::Scale(object, 1.1f, 0.2f));
        line.Join(Tween::Rotate(object, Random::Range(0, 10) < 6 ? 8 : -8, 0.2f).SetEase(Ease::OutBack));
        line.AppendInterval(Hang);
        // Falls at 0.65 s, after the 0.2 s of growth and Hang. The two tweens appended next take
        // 0.8 and 0.2 of the curve's time, so the sequence ends with the curve.
        line.Call(StartCurve(flight, Ease::Linear, jump));
        line.Append(Tween::Rotate(object, 1, 0.8f * time).SetEase(Ease::InQuad));
        line.Append(Tween::Scale(object, 0.8f, 0.2f * time).SetEase(Ease::Linear));
        line.Call(0.1f, [from] {
            const ItemResources* house = ItemResourcesManager::GetResources(ItemType::BirdHouse);
            if (house && !house->Particles.empty()) ParticlePool::PlayParticle(*house->Particles[0], from);
        });
        line.OnComplete(Finish(flight));
    }
};

/// Takes off slowly; its cell stays closed until then.
struct UfoCollectStrategy : ICollectStrategy {
    void StartAnimation(CollectAnimation& flight) const override
    {
        flight.CountAtGoal();
        PlaySound(ItemType::Ufo, 2);
        Object& object = flight.GetObject();
        Vec3 from = object.Position();
        SetCurve(flight, from, from.y - 6 + 0.5f * flight.YDelay, 0.055f * 0.7f);
        // A piece two columns and one row behind the first waits 0.3 + 0.35 = 0.65 s.
        float wait = (flight.XDelay + flight.YDelay) * 0.1f + 0.35f, time = flight.CurveDuration;
        Sequence line(flight);
        line.AppendInterval(wait);
        line.Call([flight = Flight(flight)] {
            if (!flight) return;
            flight->ReleaseCell();
            flight->CurveToGoal(Ease::InQuad);
        });
        line.Append(Tween::Scale(object, 2, 0.6f * time));
        line.Append(Tween::Scale(object, 1, 0.5f * time));
        line.Insert(0.35f, Tween::Rotate(object, 45, time).SetEase(Ease::Linear));
        line.Call(0.35f, [] { PlaySound(ItemType::Ufo, 1); });
        // Timed by hand because the two scale tweens run for 1.1 of the curve's time and would
        // report the landing late. The sprite is hidden here and the object recycled 0.7 s later,
        // once the sprite has been switched on again for its next use.
        line.Call(wait + time, [flight = Flight(flight)] {
            if (!flight) return;
            flight->MoveCompleted();
            if (flight->CollectSpriteRenderer) flight->CollectSpriteRenderer->SetEnabled(false);
            PlaySound(ItemType::Ufo, 3);
        });
        line.Call(wait + time + 0.7f, [flight = Flight(flight)] {
            if (!flight) return;
            if (flight->CollectSpriteRenderer) flight->CollectSpriteRenderer->SetEnabled(true);
            flight->DoRecycle();
        });
    }
};

// One object of each serves all flights, so a strategy must keep no state of its own; what changes
// belongs in the CollectAnimation.
constexpr DefaultCollectStrategy UsualFlight;
constexpr DuckCollectStrategy DuckFlight;
constexpr CarrotCollectStrategy CarrotFlight;
constexpr PenguinCollectStrategy PenguinFlight;
constexpr BirdCollectStrategy BirdFlight;
constexpr UfoCollectStrategy UfoFlight;

}  // namespace

// Set at compile time, so static initialisers in other files can already read these pointers.
constinit const ICollectStrategy* const CollectStrategies::Duck = &DuckFlight;
constinit const ICollectStrategy* const CollectStrategies::Carrot = &CarrotFlight;
constinit const ICollectStrategy* const CollectStrategies::Penguin = &PenguinFlight;
constinit const ICollectStrategy* const CollectStrategies::Bird = &BirdFlight;
constinit const ICollectStrategy* const CollectStrategies::Ufo = &UfoFlight;

const ICollectStrategy& CollectStrategies::Of(ItemType goal)
{
    const ItemKind* kind = ItemResourcesManager::GetKind(goal);
    // An unknown kind and one without a choice both get the usual flight.
    return kind && kind->Flight ? *kind->Flight : UsualFlight;
}

}  // namespace game
