/*
 * Joins two rockets into a cross that clears a row and a column. ExplodeCells swells the shape,
 * swaps it for the four flying heads, and hits the cells by its own sweep, so the heads are only
 * the visible side of it.
 */
#include "game/items/combos/DoubleRocketItem.h"

#include "game/board/falls/FallManager.h"
#include "game/items/specials/HorizontalRocketItem.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void DoubleRocketItem::OnExplodeSelf()
{
    ComboItem::OnExplodeSelf();
    ParticlePool::PlayParticle(ParticlePool::ComboCreationParticle, GetObject().Position());
}

Routine DoubleRocketItem::ExplodeCells()
{
    blastScore = GetScore();
    const MorvexGrid& grid = *CurrentLevel->CurrentGrid;
    const int x = CurrentCell()->X, y = CurrentCell()->Y;
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    // Blocks falls until the routine returns, so cells keep their places during the sweep.
    Hold falls = FallManager::BlockFalls();
    if (RelativeContainer) Tween::Scale(*RelativeContainer, 1.5f, 0.4f).SetEase(Ease::OutBack, 4);
    if (Light) Light->Gather(0.4f);
    co_await Seconds{0.4};

    ShowShape(false);
    for (auto& head : Heads)
        if (head) head->Fly(HorizontalRocketItem::Offset, HorizontalRocketItem::StartDuration);
    AudioManager::Play(AudioTag::ComboRocketRocket, PlayMode::Frame);
    Impact::Play(position, 4, 0.07f);
    HitCell(grid.At(x, y));
    // The longest arm sets the length for all four. On a 9 by 9 grid with x 2 and y 4 it is 6, the
    // way to the right edge, and 7 is passed on.
    int farthest = std::max({x, grid.Width - 1 - x, y, grid.Height - 1 - y});
    co_await SweepLines({{x, y, 0, 1}, {x, y, 0, -1}, {x, y, -1, 0}, {x, y, 1, 0}}, HorizontalRocketItem::StartDuration,
                        farthest + 1);
    AcceptFallsInGroup();
    RaiseBlastScore(position);
    RemoveAfter(1);
}

}  // namespace game
