/*
 * Sweeps a row or a column from the rocket outwards, while two heads fly along it for show.
 * IsVertical picks the line, and the holds on its cells last until the routine ends. Heads and
 * hits run on separate timers, so both start from StartDuration.
 */
#include "game/items/specials/HorizontalRocketItem.h"

#include "engine/core/Clock.h"
#include "game/playscreen/effects/Impact.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void HorizontalRocketItem::AfterPoolInit()
{
    SpecialItem::AfterPoolInit();
    // AllowBlockFalls may have cleared it in an earlier use.
    rejectFallsInside = true;
    HideHeads();
}

void HorizontalRocketItem::OnBeforeRemove()
{
    SpecialItem::OnBeforeRemove();
    HideHeads();
}

void HorizontalRocketItem::HideHeads()
{
    for (auto& head : Heads)
        if (head) head->Hide();
}

Routine HorizontalRocketItem::ExplodeCells()
{
    AudioManager::Play(AudioTag::ItemSpecialRocket, PlayMode::Frame);
    const MorvexGrid& grid = *CurrentLevel->CurrentGrid;
    const int x = CurrentCell()->X, y = CurrentCell()->Y, stepX = !IsVertical(), stepY = IsVertical();
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    const double start = Clock::Time();
    blastScore = GetScore();
    std::vector<Hold> line;
    for (Cell* cell : grid.WalkOnAll())
        if (IsVertical() ? cell->X == x : cell->Y == y) line.push_back(cell->RejectFalls());

    ShowShape(false);
    for (auto& head : Heads)
        if (head) head->Fly(Offset, StartDuration);
    Impact::Sweep(position, IsVertical(), 0.05f);

    co_await NextFrame{};  // by then the rocket has left its cell
    HitCell(grid.At(x, y));
    // The halves pass the board's edge before the line is free again.
    int farthest = IsVertical() ? std::max(y, grid.Height - 1 - y) : std::max(x, grid.Width - 1 - x);
    // The frame already waited is taken off the start. On a board 9 wide, a rocket at x = 2 has 6
    // cells on its longer side and sweeps 7.
    co_await SweepLines({{x, y, -stepX, -stepY}, {x, y, stepX, stepY}}, start + StartDuration - Clock::Time(),
                        farthest + 1);
    RaiseBlastScore(position);
    // Put off because OnBeforeRemove hides the heads.
    RemoveAfter(1);
}

}  // namespace game
