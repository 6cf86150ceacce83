/*
 * Swells the bomb, then hits the 3 by 3 square around it in a single frame. ExplodeCells gathers
 * the cells and the place before its first wait, and HitCells gives back the holds that keep those
 * cells closed to falls until the routine ends. A blast writes explodeDelay into the bombs it is
 * about to hit, so that a chain goes off one after another.
 */
#include "game/items/specials/BombItem.h"

#include "game/board/falls/FallManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

constexpr float ChainDelay = 0.1f;

}  // namespace

void BombItem::AfterPoolInit()
{
    // Pooled bombs are used again, so a delay left by an earlier chain has to be cleared here.
    SpecialItem::AfterPoolInit();
    explodeDelay = 0;
}

void BombItem::OnItemCreated(Level& level)
{
    SpecialItem::OnItemCreated(level);
    ShowParticle(false);
    if (CanCastShadowComponent* shadow = GetShadowCaster()) shadow->HideShadow();
}

void BombItem::OnCellChanged()
{
    SpecialItem::OnCellChanged();
    ShowParticle(IsActive);
}

void BombItem::ShowParticle(bool on)
{
    if (Particle) Particle->SetActive(on);
}

std::vector<Cell*> BombItem::GetNeigbours(int size) const
{
    std::vector<Cell*> cells;
    const Cell& middle = *CurrentCell();
    for (int x = middle.X - size; x <= middle.X + size; ++x)
        for (int y = middle.Y - size; y <= middle.Y + size; ++y)
            if (Cell* cell = CurrentLevel->CurrentGrid->At(x, y)) cells.push_back(cell);
    return cells;
}

// An item that survives its first hit and can take two is marked at once, but gets its extra check
// only after every cell was hit. It may be gone by then, hence the test for being alive. Items
// covered by a cell item are left out. The caller must keep the returned holds, or the cells open
// again.
std::vector<Hold> BombItem::HitCells(const std::vector<Cell*>& cells)
{
    std::vector<Hold> closed;
    std::vector<Kept<Item>> hitAgain;
    for (Cell* cell : cells) {
        closed.push_back(cell->RejectFalls());
        Kept<Item> item = cell->HasItem() && !cell->HasCellItem() ? cell->CurrentItem() : nullptr;
        HitCell(cell);
        auto* pile = cell->HasItem() ? dynamic_cast<ICanExplodeAtLeast2*>(item.Get()) : nullptr;
        if (!pile) continue;
        pile->MarkShouldExplodeAtLeast2();
        hitAgain.push_back(item);
    }
    for (const Kept<Item>& item : hitAgain)
        if (item.IsAlive()) dynamic_cast<ICanExplodeAtLeast2&>(*item).CheckIfExtraExplodeNeeded();
    return closed;
}

void BombItem::PlayExplodeParticle()
{
    ParticlePool::PlayParticle(ParticlePool::BombExplodeParticle, GetObject().Position());
}

Routine BombItem::ExplodeCells()
{
    std::vector<Cell*> cells = GetNeigbours(1);
    AudioManager::Play(AudioTag::ItemSpecialBomb, PlayMode::Frame);
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    // Zero for a bomb set off alone, whose cells are hit 0.1 s later; with ChainDelay it is 0.1 +
    // 0.1 = 0.2 s.
    co_await Seconds{explodeDelay};
    PlayExplodeParticle();
    if (RelativeContainer) Tween::Scale(*RelativeContainer, 1.5f, 0.1f).SetEase(Ease::InQuad);
    co_await Seconds{0.1};
    ShowShape(false);
    Impact::Play(position, 5, 0.09f);
    // Must come before HitCells, whose hits can start these bombs. The bomb's own cell is in the
    // square too, but its wait is already over.
    for (Cell* cell : cells)
        if (auto* bomb = dynamic_cast<BombItem*>(cell->CurrentItem()); bomb && !cell->HasCellItem())
            bomb->explodeDelay = ChainDelay;
    std::vector<Hold> closed = HitCells(cells);
    blastScore += GetScore();
    RaiseBlastScore(position);
    co_await Seconds{0.05};
    RemoveSelf();
}

}  // namespace game
