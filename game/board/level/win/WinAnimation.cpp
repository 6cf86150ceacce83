/*
 * Turns the moves left after a win into rockets, fires the specials on the board and pays for each
 * move. StartMovesLeft leads: ThrowMoves schedules one ray for each move that finds a cell,
 * RayReached swaps the item there for a rocket, and FireSpecials sets off what stands. The steps
 * meet in two counters: arrivedRays, which the routine waits on, and paidMoves, which records the
 * moves already paid for.
 */
#include "game/board/level/win/WinAnimation.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/ScoreManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/board/watch/HintManager.h"
#include "game/items/specials/HorizontalRocketItem.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

// A ray over 8 units flies 8 * 0.075 = 0.6 seconds. The third one starts at 2 * 0.2 = 0.4 and
// lands at 1.0.
constexpr float BetweenRays = 0.2f, RaySecondsForUnit = 0.075f;

}  // namespace

// Cells whose item may give way to a rocket, with no cell item on them. Shuffled, so that taking
// the first few gives a random choice.
std::vector<Cell*> WinAnimation::FindCandidateCells() const
{
    std::vector<Cell*> cells;
    for (Cell* cell : level->CurrentGrid->WalkOnExistings())
        if (!cell->HasCellItem() && cell->HasItem() && cell->CurrentItem()->CanBeReplacedByPreLevelBooster())
            cells.push_back(cell);
    Random::Shuffle(cells);
    return cells;
}

Routine WinAnimation::StartMovesLeft(Level* wonLevel)
{
    level = wonLevel;
    HintManager::Instance().DisableComboHints();
    int count = ThrowMoves();
    // With no ray thrown the count is 0 and this passes at once.
    co_await Until{[this, count] { return arrivedRays >= count; }};
    // Longer than the 0.33 seconds in which the last rocket pops up, so it is in place and paid
    // for before anything fires.
    co_await Seconds{1};
    co_await FireSpecials();
    // Moves that found no cell are paid here one by one. With 12 moves and 9 cells, 9 fly as rays
    // and 3 are left for this loop, which ends because each pass uses up a move.
    while (level->MovesLeft() > 0) {
        level->IncreaseMoveCount();
        ++paidMoves;
        ScoreManager::RaiseSudden(PointsForMove);
        co_await Seconds{0.3};
    }
    co_await Until{[] { return !FallManager::AreThereActiveAnimations(); }};
}

// Only schedules the rays and returns their number; the flights and landings happen later, through
// the sequence kept in rays.
int WinAnimation::ThrowMoves()
{
    std::vector<Cell*> cells = FindCandidateCells();
    int count = std::min(level->MovesLeft(), int(cells.size()));
    Vec3 start = LevelBuilder::Instance().Screen().MovesPlace();
    Sequence line(*this);
    for (int i = 0; i < count; ++i) {
        Ref<Cell> cell = cells[i];
        Vec3 target = cell->GetFrozenPosition();
        float seconds = (target - start).Length() * RaySecondsForUnit;
        LifeRef<ParticlePlayer> ray = ParticlePool::PlayParticle(ParticlePool::RemainingMoveRayParticle, start);
        if (ray)
            line.Insert(float(i) * BetweenRays, Tween::Move(ray->GetObject(), target, seconds).SetEase(Ease::OutSine));
        line.Call(float(i) * BetweenRays, [this] {
            AudioManager::Play(AudioTag::RemainingThrow, PlayMode::Frame);
            // The move is used up as its ray leaves, so the moves left count down with the throws
            // and not with the landings.
            level->IncreaseMoveCount();
        });
        // Drawn now: the rays arrive in another order on another screen.
        bool isVertical = Random::Range(0, 2) == 1;
        line.Call(float(i) * BetweenRays + seconds, [this, cell, ray, isVertical] {
            if (ray) ray->SoftStop();
            RayReached(*cell, isVertical);
        });
    }
    rays = line;
    return count;
}

void WinAnimation::RayReached(Cell& cell, bool isVertical)
{
    // Counted before anything can return early: a landing without a rocket must still release the
    // wait in StartMovesLeft.
    ++arrivedRays;
    // Taken before SetCurrentItem puts the rocket in its place, because the old item still has to
    // shrink and be removed.
    Ref<Item> old = cell.CurrentItem();
    Vec3 place = cell.GetFrozenPosition();
    SpecialItem* rocket =
        isVertical ? ItemFactory::CreateVerticallRocket(place) : ItemFactory::CreateHorizantalRocket(place);
    if (!rocket) return;
    cell.SetCurrentItem(rocket);
    Object& object = rocket->GetObject();
    // Invisible at first: the old item shrinks for 0.1 seconds, then the rocket grows to 1.2 by
    // 0.25 and settles at 1 by 0.33.
    object.SetLocalScale(0);
    Sequence pop(*this);
    if (old) pop.Append(Tween::Scale(old->GetObject(), 0.5f, 0.1f));
    pop.Call(0.1f, [old, rocket = LifeRef<SpecialItem>(rocket), cell = Ref<Cell>(cell)] {
        if (old) old->RemoveSelf();
        if (!rocket) return;
        if (rocket->CurrentSpriteRenderer) rocket->CurrentSpriteRenderer->order += 200;
        CanCastShadowComponent::CastShadowIfPossible(*cell);
        ParticlePool::PlayParticle(ParticlePool::RemainingMoveReplaceParticle, cell->GetFrozenPosition());
        AudioManager::Play(AudioTag::RemainingPlace, PlayMode::Frame);
    });
    pop.Insert(0.1f, Tween::Scale(object, 1.2f, 0.15f));
    pop.Insert(0.25f, Tween::Scale(object, 1, 0.08f));
    // Paid when the pop is over. These sequences are not part of rays, so they run on after a skip
    // and need the test.
    pop.OnComplete([this, place] {
        if (skipped) return;  // the skip has paid it
        ++paidMoves;
        ScoreManager::RaiseScore(PointsForMove, place);
    });
}

// Goes from the highest row to row 0 and sets off one special after another. Each cell is looked
// at when its turn comes, since earlier explosions may have changed it.
Routine WinAnimation::FireSpecials()
{
    MorvexGrid& grid = *level->CurrentGrid;
    for (int y = grid.Height - 1; y >= 0; --y)
        for (int x = 0; x < grid.Width; ++x) {
            Cell* cell = grid.At(x, y);
            // One under a cell item waits: the hit would go to that.
            if (!cell->HasItem() || !cell->CurrentItem()->IsSpecialItem() || cell->HasCellItem()) continue;
            auto& special = static_cast<SpecialItem&>(*cell->CurrentItem());
            special.CanNotJoinToCombo = true;
            if (auto* rocket = dynamic_cast<HorizontalRocketItem*>(&special)) rocket->AllowBlockFalls();
            co_await special.StartAutoExplode({});
        }
}

// Stops the throws and landings still to come. The result counts the moves paid so far; a rocket
// that has landed but is still popping up is not among them.
int WinAnimation::SkipAnimations()
{
    skipped = true;
    rays.Kill();
    return paidMoves;
}

}  // namespace game
