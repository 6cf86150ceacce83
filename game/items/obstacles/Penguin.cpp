/*
 * Describes an obstacle that loses its layers hit by hit and then sends a flying picture to its
 * goal. The kind at the end ties the parts together: the prefab, the picture, sound and effect of
 * four layers, and the flight. Layers are listed from the last to the outermost, so play runs from
 * penguin_4 up the list to penguin_1, whose effect is Freed.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/items/mechanics/sending/WingedFlight.h"
#include "game/playscreen/collect/CollectStrategies.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr Color Ice = Color::Rgb(0xBDEBFF), DeepIce = Color::Rgb(0x6CC6F5);

const Template Flight = WingedFlightTemplate("PenguinFlight", "items/penguin_wing", {0.28f, -0.03f});

class PenguinItem : public LayeredItem {
public:
    CollectAnimation* GetCollectItem() override
    {
        CountOff();
        auto& flight = ObjectPool::Spawn<CollectAnimation>(Flight, GetObject().Position());
        // The flight shows Sprites[0], items/penguin_flying, and not the picture of a layer, so
        // that entry has to stay first in the kind.
        return &flight.Prepare(*CurrentLevel, GetItemType(), GetSorting(), PictureOf(Kind->Resources.Sprites[0]),
                               CurrentCell());
    }
};

const Template PenguinTemplate = LayeredItemTemplate<PenguinItem>("Penguin", kinds::Penguin);
const Template IceCracks = Effect("PenguinIceCracks", {GlassChips(6, {Ice, White, DeepIce}), Sparkles(4, {White})});
// Two layers use it, so both middle hits look the same and a change here shows twice.
const Template IceBreaks = Effect("PenguinIceBreaks", {GlassChips(10, {Ice, White, DeepIce}), Smoke(3, Ice)});
const Template Freed = Effect("PenguinFreed", {Flash(1.8f, 0.25f, White), Wave(1.9f, 0.3f, Ice),
                                               GlassChips(10, {Ice, White, DeepIce}), Sparkles(8, {White, Ice})});

}  // namespace

/// Frozen in a block of ice; flies to its goal when it is free.
const ItemKind kinds::Penguin{
    .Type = ItemType::Penguin,
    .GoalPicture = "goals/penguin",
    .Flight = CollectStrategies::Penguin,
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .FliesToGoal = true},
    .Layers = {{"items/penguin_1", {AudioTag::ItemPenguinExplode}, &Freed},
               {"items/penguin_2", {AudioTag::ItemPenguinTransform23}, &IceBreaks},
               {"items/penguin_3", {AudioTag::ItemPenguinTransform23}, &IceBreaks},
               {"items/penguin_4", {AudioTag::ItemPenguinTransform1}, &IceCracks}},
    .Resources = {.Prefab = &PenguinTemplate,
                  .AudioClips = {{AudioTag::ItemPenguinCollect}},
                  .Sprites = {"items/penguin_flying"},
                  .RecycledAtStart = {&Flight}},
};

}  // namespace game
