#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/scene/Template.h"
#include "game/Prelude.h"
#include "game/levelfile/ItemType.h"
#include "game/levelfile/TiledEditorId.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

/// Everything that one kind of item brings: how it is built, and its effects, extra pieces, sounds and pictures, which
/// its code asks for by index.
struct ItemResources {
    const Template* Prefab = nullptr;
    /// Tiles of the kind that have a template of their own.
    std::map<TiledEditorId, const Template*> Variants;
    /// Copies of each made ahead and used again; 0 makes a fresh one each time.
    int Pooled = 0;
    std::vector<const Template*> Particles;  ///< each with a ParticlePlayer; pooled
    int ParticlesAhead = 4;                  ///< copies of each, so that the first explosion doesn't have to make them
    std::vector<const Template*> Animators;
    std::vector<AudioProps> AudioClips;
    std::vector<SpriteRef> Sprites;
    /// Pooled pieces that the kind sends out; they are called back at every start of a level.
    std::vector<const Template*> RecycledAtStart;

    const Template* PrefabOf(TiledEditorId tile) const
    {
        auto variant = Variants.find(tile);
        return variant == Variants.end() ? Prefab : variant->second;
    }
};

/// Finds the resources of a kind. Each kind registers a function that makes them; it runs when a level first needs it.
class ItemResourcesManager {
public:
    using Maker = std::function<ItemResources()>;
    static void Register(ItemType type, Maker make);
    static bool IsRegistered(ItemType type);
    /// A kind that needs no more than its template. `pooled`: see ItemResources.
    static void Register(ItemType type, const Template& prefab, int pooled = 0);

    /// The six cube colours share one. Null, with an error line, for a kind that nobody registered.
    static const ItemResources* GetResources(ItemType type);
    /// Makes them, and the pools of their pieces, ahead of the first use.
    static void InitItem(ItemType type) { GetResources(type); }
    static void RecycleAll();
    /// When the level scene goes: pools are made anew in the next one.
    static void UnloadAll();
};

/// Registers every kind of item there is. One line a family.
void RegisterItems();

}  // namespace game
