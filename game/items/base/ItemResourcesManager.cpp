/*
 * Maps each item type to its registered description and remembers whether its pools exist. GetKind
 * only reads the description, while GetResources also creates the pools on the first request.
 * UnloadAll clears the pool flags but keeps the descriptions, so the next request makes the pools
 * again.
 */
#include "game/items/base/ItemResourcesManager.h"

#include <array>

#include "game/core/PerStart.h"
#include "game/core/logging/LogManager.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr int PiecesAhead = 5;

struct Entry {
    const ItemKind* kind = nullptr;
    bool hasPools = false;
};

PerStart<std::array<Entry, ItemTypeCount>> entries;

Entry& EntryOf(ItemType type)
{
    // Registering and looking up both pass through here, so one description under any cube colour
    // serves them all.
    return entries[std::size_t(IsCube(type) ? ItemType::SolidColor1 : type)];
}

std::vector<const Template*> PooledPrefabs(const ItemResources& resources)
{
    std::vector<const Template*> prefabs;
    if (resources.Pooled <= 0) return prefabs;
    if (resources.Prefab) prefabs.push_back(resources.Prefab);
    for (auto& [tile, prefab] : resources.Variants)
        prefabs.push_back(prefab);
    return prefabs;
}

void CreatePools(const ItemKind& kind)
{
    const ItemResources& resources = kind.Resources;
    for (const Template* prefab : PooledPrefabs(resources))
        ObjectPool::CreatePool(*prefab, resources.Pooled);
    for (const Template* piece : resources.RecycledAtStart)
        ObjectPool::CreatePool(*piece, PiecesAhead);
    // Sounds are loaded before the check for effects below, so they are ready even when no
    // particles are shown.
    for (const ItemSound& sound : resources.AudioClips)
        sound.Load();
    for (const ItemLayer& layer : kind.Layers)
        layer.Sound.Load();
    if (!ParticlePool::ShowsEffects) return;
    for (const Template* effect : resources.Particles)
        ObjectPool::CreatePool(*effect, resources.ParticlesAhead);
    for (const ItemLayer& layer : kind.Layers)
        if (layer.Effect) ObjectPool::CreatePool(*layer.Effect, resources.ParticlesAhead);
}

}  // namespace

void ItemResourcesManager::Register(const ItemKind& kind)
{
    // Only the address is kept, so the description must outlive its use here. A second one for the
    // same type replaces the first.
    EntryOf(kind.Type).kind = &kind;
}

const ItemKind* ItemResourcesManager::GetKind(ItemType type)
{
    return EntryOf(type).kind;
}

const ItemResources* ItemResourcesManager::GetResources(ItemType type)
{
    if (type == ItemType::None) return nullptr;
    Entry& entry = EntryOf(type);
    if (!entry.kind) {
        LogManager::Error(LogTags::ItemPrefabLoader, "Error Getting path of the item type:{0}", NameOf(type));
        return nullptr;
    }
    // The exchange sets the flag and returns its old value, so the pools are created once between
    // two calls of UnloadAll.
    if (!std::exchange(entry.hasPools, true)) CreatePools(*entry.kind);
    return &entry.kind->Resources;
}

void ItemResourcesManager::RecycleAll()
{
    ObjectPool::RecycleAll(GenericCollectItem());
    for (Entry& entry : entries)
        if (entry.hasPools) {
            // `kind` can't be null here, because GetResources sets `hasPools` only after it has
            // found a description.
            for (const Template* prefab : PooledPrefabs(entry.kind->Resources))
                ObjectPool::RecycleAll(*prefab);
            for (const Template* piece : entry.kind->Resources.RecycledAtStart)
                ObjectPool::RecycleAll(*piece);
        }
}

void ItemResourcesManager::UnloadAll()
{
    for (Entry& entry : entries)
        entry.hasPools = false;
}

}  // namespace game
