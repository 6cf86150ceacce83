/*
 * Describes the cube and the bubble to the rest of the game, and builds the objects of a cube. One
 * kind and one template serve the six colours; the colour comes later, when SolidColorItem is set
 * up.
 */
#include "game/items/Kinds.h"
#include "game/items/cubes/SolidColorItem.h"
#include "game/playscreen/animations/FallListener.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

constexpr int CubesAhead = 165;

const Template CubeTemplate("Cube", [](Object& object) {
    auto& cube = object.Add<SolidColorItem>();
    // Picture, fall animation and glow share this object or hang below it, so moving or scaling
    // RelativeContainer takes the glow along.
    Object& shape = Object::Create("Shape", &object);
    cube.RelativeContainer = shape;
    cube.FallListener = shape.Add<SquashAndStrechOnFall>();
    cube.CurrentSpriteRenderer = shape.Add<SpriteRenderer>();
    Object& glow = Object::Create("Glow", &shape);
    cube.GlowSpriteRenderer = glow.Add<SpriteRenderer>(Sprites::Get("effects/glow"), Layer::Mechanics);
    cube.GlowSpriteRenderer->size = {2.4f, 2.4f};
    cube.GlowSpriteRenderer->effect.additive = 1;
    // Dark until the cube flies off to form a special item. SetupItem turns it off again when the
    // cube is set up anew.
    cube.GlowSpriteRenderer->SetEnabled(false);
});

}  // namespace

/// All six colours.
const ItemKind kinds::Cube{.Type = ItemType::SolidColor1,
                           .Traits = {.IsCube = true, .TakesShadow = true, .FliesToGoal = true},
                           .Resources = {.Prefab = &CubeTemplate, .Pooled = CubesAhead}};

const ItemKind kinds::Bubble{.Type = ItemType::Bubble,
                             .GoalPicture = "goals/bubble",
                             .Resources = {.Particles = {&ParticlePool::BubbleExplosion},
                                           .AudioClips = {{AudioTag::ItemBubble, "ItemBubble_1"},
                                                          {AudioTag::ItemBubble, "ItemBubble_2"},
                                                          {AudioTag::ItemBubble, "ItemBubble_3"}}}};

}  // namespace game
