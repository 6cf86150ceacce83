/*
 * Builds the object trees of the six combination items and ties each tree to its item type. A
 * template's function adds the item component, hangs pictures, lights and emitters below it, and
 * stores references to those that the item's routine will move, play or hide later. What belongs
 * to the joined picture goes under the shape, while parts that must show after the shape is hidden
 * hang on the root object. The kinds at the end hold the addresses of the templates, and so
 * complete the link from an item type to what is created for it.
 */
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/combos/DiscoBallAndRocketItem.h"
#include "game/items/combos/DoubleBombItem.h"
#include "game/items/combos/DoubleDiscoBallItem.h"
#include "game/items/combos/DoubleRocketItem.h"
#include "game/items/combos/RocketAndBombItem.h"
#include "game/items/specials/DiscoBallParts.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"

namespace game {

namespace {

// Base drawing order for a combination at work. Parts are layered by small offsets from it, so
// changing one offset can put a light in front of the picture it should shine behind.
constexpr int WorkingOrder = 2000;
const Color Gold = Color::Rgb(0xFFC928);

// The child is named after its picture, and place and scale are relative to the parent. The
// renderer is returned rather than the object, since callers go on to tint it or store it;
// GetObject() leads back to the child.
SpriteRenderer& AddPicture(Object& parent, const char* picture, int order, float scale = 1, Vec3 place = {})
{
    Object& object = Object::Create(picture, &parent);
    object.SetLocalPosition(place);
    object.SetLocalScale(scale);
    return object.Add<SpriteRenderer>(Sprites::Get(picture), Layer::Mechanics, order);
}

/// Sparks that are drawn into the middle.
Emitter Gathering(Color color)
{
    // Sparks start on the edge of the circle, and the negative speed sends them inwards. Speed,
    // lifetime and radius belong together: 4 units a second for 0.4 seconds covers 1.6 of the
    // radius of 1.7, so a spark ends just before the middle. A longer lifetime would carry it out
    // on the other side.
    return {.Pictures = {"effects/sparkle", "effects/streak"},
            .PerSecond = 45,
            .Duration = 1,
            .Loops = true,
            .Lifetime = 0.4f,
            .Speed = -4,
            .Size = {0.2f, 0.45f},
            .Radius = 1.7f,
            .Colors = {White, color},
            .SizeOverLife = {1, 0.4f},
            .AlphaOverLife = {0, 1, 0.6f},
            .Light = 0.8f,
            .FacesFlight = true,
            .FromEdge = true};
}

// The heads hang on the root object, because ExplodeCells hides the shape right before it sends
// them flying. Their directions are up, down, left and right, matching the four lines that the
// item sweeps.
const Template DoubleRocketTemplate("DoubleRocket", [](Object& object) {
    auto& item = object.Add<DoubleRocketItem>();
    Object& shape = AddShape(item, "items/rocket_horizontal");
    AddPicture(shape, "items/rocket_vertical", WorkingOrder);
    AddEmitter(shape, Gathering(Gold)).playsOnCreation = true;
    item.Light = GatheringLight::Add(shape, Color::Rgb(0xFFE9A0), 4.5f, WorkingOrder - 1);
    item.Heads = {RocketHead::Add(object, 0, 1), RocketHead::Add(object, 0, -1), RocketHead::Add(object, -1, 0),
                  RocketHead::Add(object, 1, 0)};
});

const Template RocketAndBombTemplate("RocketAndBomb", [](Object& object) {
    auto& item = object.Add<RocketAndBombItem>();
    Object& shape = AddShape(item, "items/bomb");
    // Everything that turns sits under one child, which starts inactive and is handed to the item
    // as InUseObjects. Until it is activated, only the plain bomb of the shape can be seen.
    Object& spinning = Object::Create("Spinning", &shape);
    item.InUseObjects = spinning;
    spinning.SetActive(false);
    AddPicture(spinning, "items/rocket_half_left", WorkingOrder, 1, {-0.45f, 0});
    AddPicture(spinning, "items/rocket_half_right", WorkingOrder, 1, {0.45f, 0});
    AddPicture(spinning, "items/rocket_half_up", WorkingOrder, 1, {0, 0.45f});
    AddPicture(spinning, "items/rocket_half_down", WorkingOrder, 1, {0, -0.45f});
    AddPicture(spinning, "items/bomb", WorkingOrder + 1, 1.1f);
    AddEmitter(spinning, Gathering(Gold)).playsOnCreation = true;
    item.Light = GatheringLight::Add(spinning, Color::Rgb(0xFFD27A), 5.5f, WorkingOrder - 1);
    item.Backdrop = RadialBackdrop::Add(object);
    for (int line = -1; line <= 1; ++line)
        for (int way : {-1, 1}) {
            for (bool isVertical : {false, true}) {
                Object& start = Object::Create("Start", &object);
                start.SetLocalPosition(isVertical ? Vec3(float(line), 0) : Vec3(0, float(line)));
                item.Heads.push_back(RocketHead::Add(start, isVertical ? 0 : way, isVertical ? way : 0));
            }
        }
});

const Template DoubleBombTemplate("DoubleBomb", [](Object& object) {
    auto& item = object.Add<DoubleBombItem>();
    Object& shape = AddShape(item, "items/bomb");
    // DoubleBombItem ignores ChangeSorting, so the orders set here stay. From back to front they
    // are the shadow at 1998, the light at 1999, the bomb at 2000 and its glow at 2001.
    item.CurrentSpriteRenderer->order = WorkingOrder;
    // The shadow is a child of the root, not of the shape, so it does not inherit the swelling.
    // ExplodeCells therefore activates, scales, shakes and hides it separately.
    SpriteRenderer& shadow = AddPicture(object, "effects/glow", WorkingOrder - 2, 2.2f, {0, -0.3f});
    shadow.color = Color::Rgb(0x1B1440, 0.6f);
    item.Shadow = shadow.GetObject();
    item.Shadow->SetActive(false);
    // A second copy of the bomb, exactly over the first and drawn additively. It stays inactive
    // until the swelling is over, when the item makes it flicker.
    SpriteRenderer& glow = AddPicture(shape, "items/bomb", WorkingOrder + 1);
    glow.effect.additive = 1;
    glow.effect.value = 3;
    glow.GetObject().SetActive(false);
    item.GlowSprite = glow;
    // Unlike the sparks of the other combinations, these do not play on creation; ExplodeCells
    // starts them. Being listed in CloseParticles as well, they are stopped shortly before the
    // trembling.
    item.Sparks = AddEmitter(shape, Gathering(Color::Rgb(0xFF7A1A)));
    item.Backdrop = RadialBackdrop::Add(object);
    item.Light = GatheringLight::Add(shape, Color::Rgb(0xFFC25A), 3.6f, WorkingOrder - 1);
    item.CloseParticles = {item.Sparks};
});

// Both items derive from DiscoBallItem, so they get the parts of an ordinary ball. Inside this
// function the template parameter hides the game's own Item class.
template <class Item>
void BuildDiscoCombo(Object& object)
{
    AddDiscoBall(object.Add<Item>());
}

const Template DiscoBallAndRocketTemplate("DiscoBallAndRocket", BuildDiscoCombo<DiscoBallAndRocketItem>);
const Template DiscoBallAndBombTemplate("DiscoBallAndBomb", BuildDiscoCombo<DiscoBallAndBombItem>);

const Template DoubleDiscoBallTemplate("DoubleDiscoBall", [](Object& object) {
    auto& item = object.Add<DoubleDiscoBallItem>();
    Object& shape = AddShape(item, "items/disco_neutral");
    // Holds what belongs to the blast and must outlast the shape: backdrop, confetti and rings.
    // ExplodeCells has to activate it before it can gather the backdrop or play the emitters.
    Object& working = Object::Create("Working", &object);
    working.SetActive(false);
    item.ExplodeContainer = working;
    item.BackgroundSprite = RadialBackdrop::Add(working);
    item.Light = GatheringLight::Add(shape, White.WithAlpha(0.8f), 9, WorkingOrder - 10, "effects/sun_rays");
    // Both balls dance around each other until they are one.
    Object& dance = Object::Create("Dance", &shape);
    item.Dance = dance;
    // These two pictures are only a start: SetComboGroup replaces them, in this order, with the
    // sprites of the balls that were joined. The mirrored places let them circle the middle of the
    // dance.
    item.Balls = {AddPicture(dance, "items/disco_purple", WorkingOrder, 1, {-0.55f, 0}),
                  AddPicture(dance, "items/disco_blue", WorkingOrder + 1, 1, {0.55f, 0})};
    AddEmitter(shape, Gathering(Color::Rgb(0x9CE0FF)), WorkingOrder + 5).playsOnCreation = true;
    item.ExplodeParticle =
        AddEmitter(working, {.Pictures = {"effects/star", "effects/confetti_1", "effects/confetti_3"},
                             .Count = 70,
                             .Lifetime = {1, 1.7f},
                             .Speed = {6, 18},
                             .Size = {0.25f, 0.5f},
                             .Spin = {-500, 500},
                             .Gravity = 8,
                             .Drag = 2,
                             .Colors = {Color::Rgb(0xFFD100), Color::Rgb(0xFF4D39), Color::Rgb(0x2CA7FD),
                                        Color::Rgb(0x4AEA59), Color::Rgb(0xDF51E1)}});
    // Each ring grows from nothing to its full size of 26 during its 1.1 seconds and fades out
    // completely on the way.
    item.RingParticle = AddEmitter(working, {.Pictures = {"effects/ring"},
                                             .PerSecond = 9,
                                             .Duration = 0.5f,
                                             .Lifetime = 1.1f,
                                             .Size = 26,
                                             .Colors = {White, Color::Rgb(0x9CE0FF), Color::Rgb(0xFFB8F0)},
                                             .SizeOverLife = {0, 1},
                                             .AlphaOverLife = {0.8f, 0.4f, 0},
                                             .Light = 0.6f});
});

}  // namespace

// The type given here should agree with what the item's GetItemType() returns, as both name the
// same combination.
const ItemKind kinds::DoubleRocket{.Type = ItemType::DoubleRocket, .Resources = {.Prefab = &DoubleRocketTemplate}};
const ItemKind kinds::RocketAndBomb{.Type = ItemType::RocketAndBomb, .Resources = {.Prefab = &RocketAndBombTemplate}};
const ItemKind kinds::DoubleBomb{.Type = ItemType::DoubleBomb, .Resources = {.Prefab = &DoubleBombTemplate}};
const ItemKind kinds::DiscoBallAndRocket{.Type = ItemType::DiscoBallAndRocket,
                                         .Resources = {.Prefab = &DiscoBallAndRocketTemplate}};
const ItemKind kinds::DiscoBallAndBomb{.Type = ItemType::DiscoBallAndBomb,
                                       .Resources = {.Prefab = &DiscoBallAndBombTemplate}};
const ItemKind kinds::DoubleDiscoBall{.Type = ItemType::DoubleDiscoBall,
                                      .Resources = {.Prefab = &DoubleDiscoBallTemplate}};

}  // namespace game
