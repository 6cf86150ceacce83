/*
 * Sets up a house that sends birds flying to their goal, with its templates, its effects and the
 * kind entries for house and bird. FeederItem decides whether a bird is due and calls SendOut,
 * which bows the house and launches a pooled CollectAnimation. Effects, sounds and pictures are
 * picked by index out of the house's kind, so the lists there and the indexes in the class must
 * agree.
 */
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/emitters/FeederItem.h"
#include "game/items/mechanics/sending/WingedFlight.h"
#include "game/playscreen/collect/CollectStrategies.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr Color Feather = Color::Rgb(0x7FD0FF), Wood = Color::Rgb(0xEFAA5C), Roof = Color::Rgb(0xFF5A5A);

/// All houses leave together, when enough birds have come out.
class BirdHouseItem : public FeederItem {
public:
    void PlayExplodeAudio() override { Kind->Resources.AudioClips[1].Play(); }
    void PlayOnExplodeStartedAnimation() override
    {
        ParticlePool::PlayParticle(*Kind->Resources.Particles[1], GetObject().Position());
    }

protected:
    void SendOut() override
    {
        PlayThrow();
        auto& bird = ObjectPool::Spawn<CollectAnimation>(*Kind->Resources.Animators[0], GetObject().Position());
        // Prepare gives the pooled animation its level, goal, sorting, picture and starting cell,
        // so it has to come before StartAnimation.
        bird.Prepare(*CurrentLevel, Kind->Goal, DefinedSortingsExtensions::GetSorting(DefinedSorting::Collecting),
                     PictureOf(Kind->Resources.Sprites[0]), CurrentCell());
        bird.StartAnimation();
    }
};

const Template BirdHouseTemplate("BirdHouse", [](Object& object) {
    auto& house = object.Add<BirdHouseItem>();
    AddShape(house, "items/bird_house");
    AddShadow(house);
});
const Template Flight = WingedFlightTemplate("BirdFlight", "items/bird_wing", {0.24f, 0});
const Template Feathers =
    Effect("BirdFeathers", {Smoke(3, White, 0.4f), Chips(6, {Feather, White}, {"effects/confetti_3"})});
const Template Burst = Effect("BirdHouseBurst", {Flash(1.8f, 0.2f, White), WoodChips(12, {Wood, Roof, White}),
                                                 Smoke(5, Color::Rgb(0xFFE3BE)), Sparkles(5, {White})});

}  // namespace

// Score is zero because the points come from FeederItem::Emit, 500 for each bird sent out. Goal
// names the bird and not the house: Emit and StillNeeded look up that goal in the level.
const ItemKind kinds::BirdHouse{
    .Type = ItemType::BirdHouse,
    .Goal = ItemType::Bird,
    .Traits =
        {.Score = 0, .HurtByMatches = Matches::AnyColor, .Falls = false, .FitsInBubble = false, .CastsShadow = true},
    .Resources = {.Prefab = &BirdHouseTemplate,
                  .Particles = {&Feathers, &Burst},
                  .Animators = {&Flight},
                  .AudioClips = {{AudioTag::ItemBirdHouseThrow}, {AudioTag::ItemBirdHouseExplode}},
                  .Sprites = {"items/bird_flying"},
                  .RecycledAtStart = {&Flight}},
};

/// Comes out of its house and stands in no cell.
const ItemKind kinds::Bird{.Type = ItemType::Bird, .GoalPicture = "goals/bird", .Flight = CollectStrategies::Bird};

}  // namespace game
