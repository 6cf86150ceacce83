/*
 * Spends the moves left after a win. StartMovesLeft sends a ray to a random cell for each move
 * that finds room, RayReached puts a rocket there, and WaitAndExplode, started alongside, waits
 * for all rays, fires the special items and pays the moves that got no ray. The routine and the
 * callbacks share arrivedRays, paidMoves and skipped, which are never reset, so one component
 * serves one win.
 */
#include "game/playscreen/animations/WinAnimation.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/board/watch/HintManager.h"
#include "game/items/specials/HorizontalRocketItem.h"
#include "game/playscreen/effects/ParticlePlayer.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/panel/MorvexTopPanel.h"
#include "game/playscreen/panel/ScoreManager.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

constexpr float BetweenRays = 0.2f, RaySecondsForUnit = 0.075f;
constexpr int SpecialsBeforePanelHides = 3;

void HideBottomPanel()
{
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->HideBottomPanel();
}

}  // namespace

// Shuffled, so that taking the first few cells spreads the rockets at random.
std::vector<Cell*> WinAnimation::FindCandidateCells() const
{
    std::vector<Cell*> cells;
    for (Cell* cell : level->CurrentGrid->WalkOnExistings())
        if (!cell->HasCellItem() && cell->HasItem() && cell->CurrentItem()->CanBeReplacedByPreLevelBooster())
            cells.push_back(cell);
    Random::Shuffle(cells);
    return cells;
}

void WinAnimation::StartMovesLeft(Level& wonLevel)
{
    level = &wonLevel;
    HintManager::Instance().DisableComboHints();
    std::vector<Cell*> cells = FindCandidateCells();
    // With 12 moves and 9 cells, 9 rays fly and the other 3 moves are counted off at the end of
    // WaitAndExplode.
    int count = std::min(level->MovesLeft(), int(cells.size()));
    MorvexTopPanel* panel = LevelBuilder::Instance().CurrentTopPanel.Get();
    Vec3 start = panel && panel->MovesLeftText ? panel->MovesLeftText->GetObject().Position() : Vec3{-3, 6};
    Sequence line(*this);
    for (int i = 0; i < count; ++i) {
        Ref<Cell> cell = cells[i];
        Vec3 target = cell->GetFrozenPosition();
        float seconds = (target - start).Length() * RaySecondsForUnit;
        LifeRef<ParticlePlayer> ray = ParticlePool::PlayParticle(ParticlePool::RemainingMoveRayParticle, start);
        if (ray)
            line.Insert(float(i) * BetweenRays, Tween::Move(ray->GetObject(), target, seconds).SetEase(Ease::OutSine));
        // Each ray uses up its move as it departs, which leaves just the moves without a ray for
        // the last loop.
        line.Call(float(i) * BetweenRays, [this] {
            AudioManager::Play(AudioTag::RemainingThrow, PlayMode::Frame);
            level->IncreaseMoveCount();
        });
        // The third ray departs at 0.4 s; over a distance of 8 it flies 0.6 s and arrives at 1 s.
        // This call comes even if no particle could be played, since WaitAndExplode counts on it.
        line.Call(float(i) * BetweenRays + seconds, [this, cell, ray] { RayReached(*cell, ray); });
    }
    rays = line;
    explosions = StartRoutine(WaitAndExplode(count));
}

void WinAnimation::RayReached(Cell& cell, LifeRef<ParticlePlayer> ray)
{
    // Counted before the early return below, or a rocket that could not be made would keep
    // WaitAndExplode waiting forever.
    ++arrivedRays;
    if (ray) ray->SoftStop();
    Ref<Item> old = cell.CurrentItem();
    SpecialItem* rocket = ItemFactory::CreateRandomRocket(cell.GetFrozenPosition());
    if (!rocket) return;
    // The rocket owns the cell from now on; the old item only shrinks for 0.1 s more and is then
    // removed.
    cell.SetCurrentItem(rocket);
    Object& object = rocket->GetObject();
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
    pop.OnComplete([this, place = cell.GetFrozenPosition()] {
        if (skipped) return;  // the skip has paid it
        ++paidMoves;
        ScoreManager::RaiseScore(PointsForMove, place);
    });
}

Routine WinAnimation::WaitAndExplode(int transformationCount)
{
    co_await Until{[this, transformationCount] { return arrivedRays >= transformationCount; }};
    co_await Seconds{1};
    MorvexGrid& grid = *level->CurrentGrid;
    int fired = 0;
    // Each cell is looked at when its turn comes, after the previous special item has finished its
    // part, so the loop goes by what the board holds then.
    for (int y = grid.Height - 1; y >= 0; --y)
        for (int x = 0; x < grid.Width; ++x) {
            Cell* cell = grid.At(x, y);
            // One under a cell item waits: the hit would go to that.
            if (!cell->HasItem() || !cell->CurrentItem()->IsSpecialItem() || cell->HasCellItem()) continue;
            auto& special = static_cast<SpecialItem&>(*cell->CurrentItem());
            special.CanNotJoinToCombo = true;
            if (auto* rocket = dynamic_cast<HorizontalRocketItem*>(&special)) rocket->AllowBlockFalls();
            // Hides the panel at the third special item; the check after the loops does it when
            // there were fewer, so it happens once either way.
            if (++fired == SpecialsBeforePanelHides) HideBottomPanel();
            co_await special.StartAutoExplode({});
        }
    if (fired < SpecialsBeforePanelHides) HideBottomPanel();
    while (level->MovesLeft() > 0) {
        level->IncreaseMoveCount();
        ++paidMoves;
        ScoreManager::RaiseSudden(PointsForMove);
        co_await Seconds{0.3};
    }
    // The level goes on only when the last explosions and other animations have ended.
    co_await Until{[] { return !FallManager::AreThereActiveAnimations(); }};
    level->ContinueWinAfterMovesLeft();
}

void WinAnimation::SkipAnimations()
{
    // The flag is set first because pops already under way go on and would otherwise pay their
    // moves again. With 10 moves before the win and 4 paid, 6 are paid here in one sum.
    if (std::exchange(skipped, true)) return;
    rays.Kill();
    explosions.Stop();
    ScoreManager::RaiseSudden(std::max(0, level->MovesLeftBeforeWin - paidMoves) * Level::SkipRocketScore);
}

}  // namespace game
