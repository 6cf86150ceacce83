#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "engine/scene/Template.h"
#include "game/Prelude.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/levelfile/tiles/TiledEditorId.h"
#include "game/shell/audio/AudioTag.h"

namespace game {

struct ICollectStrategy;

/// Which groups of cubes hit a piece beside them.
enum class Matches { None, AnyColor, OwnColor };

/// What is always true of a kind. The defaults are those of most pieces; what changes during play its class answers.
struct ItemTraits {
    int Score = 10;
    Matches HurtByMatches = Matches::None;
    bool IsCube = false;  ///< forms groups, and is shuffled, painted and replaced
    bool Falls = true;
    bool Tappable = true;  ///< else a tap only makes it wobble
    bool HurtBySpecials = true, HurtByBoosters = true, HurtByHammer = true, HurtByBlasters = true;
    bool HurtByDiscoBalls = true;
    bool FitsInBubble = true;
    bool CastsShadow = false, TakesShadow = false;
    bool LooksJoined = false;  ///< touching pieces look like one thing
    bool FliesToGoal = false;  ///< else it breaks where it stands, and the goal counts it at once
    bool PaysEachHit = false;  ///< also for hits that it survives
    bool DrawsFireworks = true;
};

/// A sound by its tag; several files may share one.
struct ItemSound {
    AudioTag Tag = AudioTag::None;
    std::string_view File = {};  ///< named as the tag when empty

    /// Once a frame.
    void Play() const;
    /// Ready to be heard at once.
    void Load() const;
};

/// One layer of a piece that breaks layer by layer.
struct ItemLayer {
    std::string_view Picture;  ///< while it is the outermost; `*` stands for the piece's colour
    // When it goes.
    ItemSound Sound = {};
    const Template* Effect = nullptr;
};

/// What a kind is made of. Its code asks for effects, extra pieces, sounds and pictures by index.
struct ItemResources {
    const Template* Prefab = nullptr;
    /// Tiles of the kind that have a template of their own.
    std::map<TiledEditorId, const Template*> Variants = {};
    /// Copies of each made ahead and used again; 0 makes a fresh one each time.
    int Pooled = 0;
    std::vector<const Template*> Particles = {};  ///< each with a ParticlePlayer; pooled
    int ParticlesAhead = 4;                       ///< so that the first explosion doesn't have to make them
    std::vector<const Template*> Animators = {};
    std::vector<ItemSound> AudioClips = {};
    std::vector<std::string_view> Sprites = {};
    /// Pooled pieces that the kind sends out; they are called back at every start of a level.
    std::vector<const Template*> RecycledAtStart = {};

    const Template* PrefabOf(TiledEditorId tile) const
    {
        auto variant = Variants.find(tile);
        return variant == Variants.end() ? Prefab : variant->second;
    }
};

/// Everything that the game knows about one kind of piece, in one place. A new kind is described in a file of its own
/// and has its line in Kinds.inc; its number, tiles and goal name are the level file's.
struct ItemKind {
    ItemType Type = ItemType::None;
    /// The goal that a hit serves, where it isn't the piece's own: a hat's is the carrot.
    ItemType Goal = ItemType::None;
    /// As a goal in the panel.
    std::string_view GoalPicture = {};
    float GoalPictureScale = 1;
    const ICollectStrategy* Flight = nullptr;  ///< to the panel; null: as most fly
    ItemTraits Traits = {};
    /// The last one first. A tile may begin with fewer.
    std::vector<ItemLayer> Layers = {};
    ItemResources Resources = {};

    ItemType ServedGoal() const { return Goal == ItemType::None ? Type : Goal; }
    /// Of pieces that no kind describes.
    static const ItemKind Plain;
};

}  // namespace game
