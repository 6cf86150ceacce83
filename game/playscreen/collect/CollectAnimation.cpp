/*
 * Carries one collected piece to its goal in the top panel and keeps the level's counts in step
 * with it. Prepare counts the flight, finds its target and registers it with CollectManager, which
 * hands out delays through InsertDelays; StartAnimation waits a frame and then lets the strategy
 * of the goal type drive the motion. The strategy comes back to CountAtGoal, CurveToGoal,
 * MoveCompleted and DoRecycle. Disabled returns whatever a flight still holds, so that one cut
 * short does not leave the counts too high, and resets the object for reuse.
 */
#include "game/playscreen/collect/CollectAnimation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/collect/CollectManager.h"
#include "game/playscreen/collect/CollectStrategies.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

MorvexTopPanel* Panel()
{
    LevelBuilder* builder = LevelBuilder::InstanceOrNull();
    return builder ? builder->CurrentTopPanel.Get() : nullptr;
}

}  // namespace

const Template& GenericCollectItem()
{
    static const Template flight("CollectItem", [](Object& object) {
        auto& collect = object.Add<CollectAnimation>();
        collect.CollectSpriteRenderer = object.Add<SpriteRenderer>();
        // Without effects Tail stays null, which is why its users test it first.
        if (!ParticlePool::ShowsEffects) return;
        collect.Tail = Object::Create("Tail", &object).Add<SpriteRenderer>(Sprites::Get("effects/streak"));
        collect.Tail->color = Color::Rgb(0xFFDF7A, 0.6f);
        collect.Tail->effect.additive = 0.7f;
        collect.Tail->SetEnabled(false);
    });
    return flight;
}

CollectAnimation& CollectAnimation::Prepare(Level& newLevel, ItemType goalType, Sorting sorting, SpriteRef sprite,
                                            Cell* cell)
{
    newLevel.PreCheckDecreaseGoal(goalType);
    // A second Prepare before Disabled changes nothing below, so the piece is not counted twice;
    // only the check above runs again.
    if (std::exchange(isPrepared, true)) return *this;
    level = &newLevel;
    attempt = newLevel.Attempt;
    GoalType = goalType;
    ReferencedCell = cell;
    ++level->ToGoalToItemCounts[int(goalType)];
    isInFlight = true;
    level->StopRefillIfNeeded(goalType);
    busy = FallManager::StatAnimation();

    // Without a panel the flight aims at the place where it already is.
    TargetPosition = GetObject().Position();
    if (MorvexTopPanel* panel = Panel()) {
        // Has to be set before Register, which uses it as the index of the batch.
        TopPanelGoalId = panel->FindGoalIndex(goalType);
        TargetPosition = panel->GoalPosition(TopPanelGoalId);
        GoalImageScale = panel->GoalImageScale(TopPanelGoalId);
    }
    GetObject().SetLocalScale(1);
    if (CollectSpriteRenderer)
        CollectSpriteRenderer->sprite = sprite ? sprite : SharedImageLibrary::GetGoalSpriteByItemType(goalType);
    UpdateSorting(sorting);
    if (CollectManager* manager = CollectManager::InstanceOrNull()) manager->Register(*this);
    return *this;
}

void CollectAnimation::StartAnimation()
{
    StartRoutine(WaitOneFrameAndStart());
}

Routine CollectAnimation::WaitOneFrameAndStart()
{
    co_await NextFrame{};
    CollectStrategies::Of(GoalType).StartAnimation(*this);
}

void CollectAnimation::InsertDelays(const CollectData& batch)
{
    if (!ReferencedCell) return;
    // In a column whose lowest collected cell is in row 2, a piece from row 5 gets YDelay 3. With
    // columns 1 to 6 starting from the right, a piece in column 4 gets XDelay 2.
    YDelay = float(ReferencedCell->Y - batch.MinYForX(ReferencedCell->X));
    XDelay = float(batch.StartFromLeft ? ReferencedCell->X - batch.MinX : batch.MaxX - ReferencedCell->X);
    if (CollectSpriteRenderer) CollectSpriteRenderer->order += int(YDelay) - 50;
}

void CollectAnimation::SetParticle(ParticlePlayer& particle)
{
    particle.GetObject().SetParent(&GetObject(), false);
    particle.GetObject().SetLocalPosition({});
    particlePlayer = particle;
}

void CollectAnimation::UpdateSorting(Sorting sorting)
{
    if (CollectSpriteRenderer) sorting.ApplyTo(*CollectSpriteRenderer);
}

void CollectAnimation::UpdateSortingAfterDownAnimation()
{
    Sorting sorting = DefinedSortingsExtensions::GetSorting(DefinedSorting::Collecting);
    // The sign is the reverse of the one in InsertDelays: during the drop higher pieces are drawn
    // later, from here on earlier.
    if (CollectSpriteRenderer) sorting.ApplyTo(*CollectSpriteRenderer, -int(YDelay));
    if (!Tail) return;
    constexpr int BehindAll = -60;
    sorting.ApplyTo(*Tail, BehindAll);
}

Tween CollectAnimation::CurveToGoal(Ease ease)
{
    Vec3 from = GetObject().Position();
    return Tween::Number(
               0, 1, CurveDuration,
               [self = LifeRef<CollectAnimation>(this), from](float t) {
                   if (!self) return;
                   // A quadratic Bezier curve made of nested lerps. At t = 0.5 the place is a
                   // quarter start, half MiddlePoint and a quarter target, so the path bends
                   // towards MiddlePoint without reaching it.
                   Vec3 a = Lerp(from, self->MiddlePoint, t), b = Lerp(self->MiddlePoint, self->TargetPosition, t);
                   self->MoveTo(Lerp(a, b, t));
               },
               this)
        .SetEase(ease);
}

/// The faster it is, the longer the light that it draws behind it.
void CollectAnimation::MoveTo(Vec3 place)
{
    constexpr float TailSeconds = 0.16f, TailWidth = 0.9f, Longest = 4;
    const Vec2 way = place - GetObject().Position();
    GetObject().SetPosition(place);
    if (!Tail || Clock::Delta() <= 0) return;
    // Speed times TailSeconds: 0.2 units in a frame of 0.02 s is 10 units per second, which gives
    // a tail of 1.6. At 25 units per second it reaches the limit of 4.
    const float length = std::min(Longest, way.Length() / Clock::Delta() * TailSeconds);
    Tail->SetEnabled(length > TailWidth);
    if (!Tail->IsEnabled()) return;
    Object& tail = Tail->GetObject();
    // The sprite is placed by its middle, so half its length back puts the front end on the piece.
    tail.SetPosition(place - way.Normalized() * (length / 2));
    tail.SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    Tail->size = {length / tail.WorldScale().x, TailWidth};
}

void CollectAnimation::CountAtGoal()
{
    if (std::exchange(countedAtGoal, true)) return;
    if (attempt) level->IncreaseActiveCollectAnimationtCount(GoalType);
}

void CollectAnimation::Land()
{
    // The flag makes the decrement happen once for each Prepare, whether MoveCompleted or Disabled
    // comes first.
    if (std::exchange(isInFlight, false) && attempt) --level->ToGoalToItemCounts[int(GoalType)];
}

void CollectAnimation::MoveCompleted()
{
    Land();
    // Cleared so that Disabled does not also drop the count when the landed flight is recycled.
    countedAtGoal = false;
    if (attempt) level->DecreaseGoal(GoalType, true);
}

void CollectAnimation::DoRecycle()
{
    ObjectPool::Recycle(this);
}

/// On every road back to the pool: a flight that was cut short gives back what it held, and is new for the next piece.
void CollectAnimation::Disabled()
{
    // Has to come before Land, which clears isInFlight. After a normal landing the flag is already
    // false and no loss is reported.
    if (isInFlight && attempt) level->FlightToGoalLost();
    Land();
    if (std::exchange(countedAtGoal, false) && attempt) level->DropCollectAnimation(GoalType);
    if (particlePlayer) particlePlayer->HardStop();
    if (Tail) Tail->SetEnabled(false);
    busy.Release();
    cell.Release();
    isPrepared = false;
    level = nullptr;
    attempt = nullptr;
    TopPanelGoalId = 0;
    XDelay = YDelay = CurveDuration = 0;
    GoalImageScale = 1;
    GetObject().SetLocalScale(1);
    GetObject().SetLocalRotation(0);
}

}  // namespace game
