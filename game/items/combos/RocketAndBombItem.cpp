/*
 * Plays the combination as one coroutine: it stops falls near the item, spins and swells a shape,
 * then bursts and sends the heads flying. The clearing itself is a separate routine started on the
 * level's attempt, so this one only waits for the columns before it lets the board go on.
 */
#include "game/items/combos/RocketAndBombItem.h"

#include "engine/core/Clock.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

/// When the heads are over the cells beside which they start.
constexpr double FirstHit = 0.001;

/// From each of the three columns and rows both ways, the row or column of the item itself included.
std::vector<SweepLine> ThreeByThreeLines(int x, int y)
{
    // A start cell, then a step. For an item at (4, 4) column 3 is swept from row 3 with growing y
    // and from row 5 with falling y, so the two runs overlap in the middle square.
    return {{x - 1, y - 1, 0, 1},  {x, y - 1, 0, 1},      {x + 1, y - 1, 0, 1},  {x - 1, y + 1, 1, 0},
            {x - 1, y, 1, 0},      {x - 1, y - 1, 1, 0},  {x + 1, y + 1, 0, -1}, {x, y + 1, 0, -1},
            {x - 1, y + 1, 0, -1}, {x + 1, y - 1, -1, 0}, {x + 1, y, -1, 0},     {x + 1, y + 1, -1, 0}};
}

}  // namespace

Routine RocketAndBombItem::ExplodeCells()
{
    AudioManager::Play(AudioTag::ComboRocketBombSpin, PlayMode::Frame);
    blastScore = GetScore();
    const MorvexGrid& grid = *CurrentLevel->CurrentGrid;
    const int x = CurrentCell()->X, y = CurrentCell()->Y;
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    // A local of the coroutine, so the holds on the three columns last until the routine ends.
    std::vector<Hold> columns;
    for (Cell* cell : grid.WalkOnAll())
        if (std::abs(cell->X - x) <= 1) columns.push_back(cell->RejectFalls());

    if (CurrentSpriteRenderer) CurrentSpriteRenderer->GetObject().SetActive(false);
    if (Backdrop) Backdrop->Gather(position, 0.45f);
    if (InUseObjects) {
        InUseObjects->SetActive(true);
        Light->Gather(1.07f);
        // Four full turns. They take 1.12 s, which is the wait of 1.07 s plus the 0.05 s after the
        // burst, when the shape is hidden.
        Tween::Rotate(*InUseObjects, 1440, 1.12f).SetEase(Ease::InQuad);
        Sequence swelling(*InUseObjects);
        swelling.Append(Tween::Scale(*InUseObjects, 1.7f, 0.85f).SetEase(Ease::InOutQuad));
        swelling.Append(Tween::Scale(*InUseObjects, 1.1f, 0.2f).SetEase(Ease::InBack, 3));
    }
    co_await Seconds{1.07};
    ParticlePool::PlayParticle(ParticlePool::RocketAndBombParticle, position);
    AudioManager::Play(AudioTag::ComboRocketBombExplode, PlayMode::Frame);
    if (Backdrop) Backdrop->Open(0.35f);
    Impact::Play(position, 9, 0.15f);
    co_await Seconds{0.05};

    if (InUseObjects) InUseObjects->SetActive(false);
    for (auto& head : Heads)
        head->Fly(0, SecondsPerCell);
    // On a wide board the rows outlast the columns, which decide when the board goes on.
    CurrentLevel->Attempt->StartRoutine(
        SweepLines(ThreeByThreeLines(x, y), FirstHit, std::max(grid.Width, grid.Height)));
    // With 9 rows this is 0.001 s plus 8 times SecondsPerCell, but at least 0.21 s on a low board.
    co_await Seconds{std::max(0.21, FirstHit + (grid.Height - 1) * double(SecondsPerCell))};
    ShowShape(false);
    co_await NextFrame{};
    RaiseBlastScore(position);
    AcceptFallsInGroup();
    RemoveAfter(1);
}

}  // namespace game
