/*
 * Keeps a slot for each item type with a maker function and, once that has run, the resources it
 * made. GetResources runs the maker on the first request, stores the result and creates the pools.
 * RecycleAll calls back pooled pieces of the kinds made so far. UnloadAll drops the resources but
 * keeps the makers, so the next request builds resources and pools again.
 */
#include "game/items/base/ItemResources.h"

#include <array>
#include <optional>

#include "game/core/logging/LogManager.h"
#include "game/items/Kinds.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr int PiecesAhead = 5;

struct Kind {
    ItemResourcesManager::Maker make;
    std::optional<ItemResources> made;
};

std::array<Kind, ItemTypeCount>& Kinds()
{
    // Made on first use and never deleted, so a call during static initialisation already finds
    // the table.
    static auto* kinds = new std::array<Kind, ItemTypeCount>;
    return *kinds;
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

void CreatePools(const ItemResources& resources)
{
    for (const Template* prefab : PooledPrefabs(resources))
        ObjectPool::CreatePool(*prefab, resources.Pooled);
    for (const Template* piece : resources.RecycledAtStart)
        ObjectPool::CreatePool(*piece, PiecesAhead);
    if (ParticlePool::ShowsEffects)
        for (const Template* effect : resources.Particles)
            ObjectPool::CreatePool(*effect, resources.ParticlesAhead);
}

}  // namespace

void ItemResourcesManager::Register(ItemType type, Maker make)
{
    Kinds()[int(type)].make = std::move(make);
}

bool ItemResourcesManager::IsRegistered(ItemType type)
{
    // All cube colours share the slot of SolidColor1. Register doesn't map the type, so the cubes'
    // maker must be registered under SolidColor1.
    return bool(Kinds()[int(IsCube(type) ? ItemType::SolidColor1 : type)].make);
}

void ItemResourcesManager::Register(ItemType type, const Template& prefab, int pooled)
{
    // The template is captured by reference and its address handed out, so it must outlive the
    // registration.
    Register(type, [&prefab, pooled] {
        ItemResources resources;
        resources.Prefab = &prefab;
        resources.Pooled = pooled;
        return resources;
    });
}

const ItemResources* ItemResourcesManager::GetResources(ItemType type)
{
    if (type == ItemType::None) return nullptr;
    Kind& kind = Kinds()[int(IsCube(type) ? ItemType::SolidColor1 : type)];
    if (!kind.made) {
        if (!kind.make) {
            LogManager::Error(LogTags::ItemPrefabLoader, "Error Getting path of the item type:{0}", NameOf(type));
            return nullptr;
        }
        kind.made = kind.make();
        CreatePools(*kind.made);
    }
    // Points into the slot, so it is valid only until UnloadAll.
    return &*kind.made;
}

void ItemResourcesManager::RecycleAll()
{
    for (Kind& kind : Kinds())
        if (kind.made) {
            for (const Template* prefab : PooledPrefabs(*kind.made))
                ObjectPool::RecycleAll(*prefab);
            for (const Template* piece : kind.made->RecycledAtStart)
                ObjectPool::RecycleAll(*piece);
        }
}

void ItemResourcesManager::UnloadAll()
{
    for (Kind& kind : Kinds())
        kind.made.reset();
}

void RegisterItems()
{
    RegisterCubes();
    RegisterBubble();
    RegisterSpecials();
    RegisterCombos();
}

}  // namespace game
