/*
 * Hands out effect players from object pools and starts them at a world place or on an item.
 * `Created` fills the pools ahead of time, `Spawn` takes from them, and both forms of
 * `PlayParticle` build on it, returning null when effects are off or the scene has no pool.
 */
#include "game/playscreen/effects/ParticlePool.h"

#include "game/items/base/Item.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

ParticlePlayer* Spawn(const Template& effect, Vec3 position)
{
    if (!ParticlePool::ShowsEffects || !ParticlePool::InstanceOrNull()) return nullptr;
    auto& player = ObjectPool::Spawn<ParticlePlayer>(effect, position);
    player.CreatedFromPool = true;
    return &player;
}

}  // namespace

void ParticlePool::Created()
{
    if (!ShowsEffects) return;
    static const struct {
        const Template& effect;
        // How many to make ahead, from 1 for a rare effect to 50 for cubes, which burst in groups.
        int count;
    } Pools[] = {{AnvilHitParticle, 1},      {BombExplodeParticle, 10},      {ComboCreationParticle, 2},
                 {ComboHintParticle, 4},     {DefaultExplosion, 10},         {DiscoExplodeParticle, 2},
                 {DiscoRayParticle, 10},     {DiscoRayReachedParticle, 2},   {DoubleBombExplodeParticle, 2},
                 {LandingDust, 20},          {RemainingMoveRayParticle, 10}, {RemainingMoveReplaceParticle, 10},
                 {RocketAndBombParticle, 1}, {SolidColorExplosion, 50},      {SpecialItemCreationParticle, 5}};
    for (auto& pool : Pools)
        ObjectPool::CreatePool(pool.effect, pool.count);
}

ParticlePlayer* ParticlePool::PlayParticle(const Template& effect, Vec3 position, bool play)
{
    ParticlePlayer* player = Spawn(effect, position);
    if (player && play) player->Play();
    return player;
}

ParticlePlayer* ParticlePool::PlayParticle(const Template& effect, Item& owner, bool play)
{
    ParticlePlayer* player = Spawn(effect, {});
    if (!player) return nullptr;
    player->GetObject().SetParent(&owner.GetObject(), false);
    player->GetObject().SetLocalPosition({});
    if (play) player->Play();
    // Runs when the item is cleaned up. Both references can tell that their object is gone by
    // then.
    owner.CleanUpResources.push_back([player = LifeRef<ParticlePlayer>(player), owner = Ref<Item>(owner)] {
        if (!player) return;
        Object& effect = player->GetObject();
        // A player that now hangs below something other than this item has been put to another use
        // and must not be stopped.
        if (effect.Parent() && !(owner && effect.Parent() == &owner->GetObject())) return;
        // Detached first, so that the pooled player does not go with the item's object.
        effect.SetParent(nullptr);
        player->HardStop();
    });
    return player;
}

}  // namespace game
