/*
 * Switches an item between hidden (two layers) and open (one layer) by comparing the moves left at
 * its latest hit with those left now.
 */
#include "game/items/turns/HidingItem.h"

#include "game/playscreen/effects/ParticlePool.h"

namespace game {

void HidingItem::OnItemCreated(Level& level)
{
    LayeredItem::OnItemCreated(level);
    level.ExplodeAwareItem.push_back(*this);
}

bool HidingItem::TryExplode(bool forceSameFrame)
{
    if (!Item::TryExplode(forceSameFrame)) return false;
    // Opened with 12 moves left, it is taken by a hit at 11 (1 < 2), not at 10.
    const int now = CurrentLevel->MovesLeft(), before = std::exchange(latestHit, now);
    if (LayerCount == 1) return before - now < 2;
    DecreaseLayerCount();
    return false;
}

void HidingItem::RemoveAllLayers()
{
    LayeredItem::RemoveAllLayers();
    // Counts as hit one move earlier: a hit now still takes it.
    latestHit = CurrentLevel->MovesLeft() + 1;
}

void HidingItem::ExplosionOccured(int movesLeft)
{
    if (LayerCount != 1 || movesLeft == latestHit) return;
    LayerCount = 2;
    UncoverLayer();
    if (!Kind->Resources.Particles.empty()) ParticlePool::PlayParticle(*Kind->Resources.Particles[0], *this);
}

}  // namespace game
