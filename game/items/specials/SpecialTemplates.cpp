/*
 * Builds the objects of the rockets, the bomb and the disco ball, and defines their item kinds. A
 * template holds a function that fills an object it is given: the item component comes first, then
 * the parts that belong to it, and the item keeps references to the rocket heads or the fuse. The
 * kinds store only the addresses of the templates, so these have to live as long as the kinds do.
 */
#include "game/board/look/CanCastShadowComponent.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/specials/BombItem.h"
#include "game/items/specials/DiscoBallItem.h"
#include "game/items/specials/DiscoBallParts.h"
#include "game/items/specials/HorizontalRocketItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr int Ahead = 10;

// The two heads leave in opposite directions, the backward one first: steps 1, 0 give (-1, 0) and
// (1, 0), steps 0, 1 give (0, -1) and (0, 1).
template <class Rocket>
void BuildRocket(Object& object, const char* picture, int stepX, int stepY)
{
    auto& rocket = object.Add<Rocket>();
    AddShape(rocket, picture);
    // The rocket class decides about its shadow; the bomb and the disco ball get one without being
    // asked.
    if (rocket.CanCastShadow()) AddShadow(rocket);
    rocket.Heads = {RocketHead::Add(object, -stepX, -stepY), RocketHead::Add(object, stepX, stepY)};
}

const Template HorizontalRocketTemplate("HorizontalRocket", [](Object& object) {
    BuildRocket<HorizontalRocketItem>(object, "items/rocket_horizontal", 1, 0);
});
const Template VerticalRocketTemplate("VerticalRocket", [](Object& object) {
    BuildRocket<VerticalRocketItem>(object, "items/rocket_vertical", 0, 1);
});

const Template BombTemplate("Bomb", [](Object& object) {
    auto& bomb = object.Add<BombItem>();
    Object& shape = AddShape(bomb, "items/bomb");
    AddShadow(bomb);
    // A child of the shape, so that the sparks move along with the bomb's picture.
    Object& fuse = Object::Create("Fuse", &shape);
    fuse.SetLocalPosition({0.34f, 0.38f});
    bomb.Particle = fuse;
    // Nine sparks a second that live 0.45 seconds at most: about four are alive at once.
    ParticleSystem& sparks = AddEmitter(fuse,
                                        {.Pictures = {"effects/sparkle"},
                                         .PerSecond = 9,
                                         .Duration = 1,
                                         .Loops = true,
                                         .Lifetime = {0.2f, 0.45f},
                                         .Speed = {0.3f, 1},
                                         .Size = {0.1f, 0.26f},
                                         .Spin = {-200, 200},
                                         .Gravity = 1.5f,
                                         .Colors = {White, Color::Rgb(0xFFD25A), Color::Rgb(0xFF8A2A)},
                                         .Light = 0.7f,
                                         .FollowsObject = true,
                                         .Decorates = true},
                                        1500);
    sparks.playsOnCreation = true;
});

const Template DiscoBallTemplate("DiscoBall", [](Object& object) {
    auto& ball = object.Add<DiscoBallItem>();
    AddDiscoBall(ball);
    AddShadow(ball);
});

}  // namespace

// The horizontal rocket is the default, and the vertical one is picked by its tile id.
const ItemKind kinds::Rocket{.Type = ItemType::Rocket,
                             .Resources = {.Prefab = &HorizontalRocketTemplate,
                                           .Variants = {{TiledEditorId::RocketVertical, &VerticalRocketTemplate}},
                                           .Pooled = Ahead}};
const ItemKind kinds::Bomb{.Type = ItemType::Bomb, .Resources = {.Prefab = &BombTemplate, .Pooled = Ahead}};
const ItemKind kinds::DiscoBall{.Type = ItemType::DiscoBall,
                                .Resources = {.Prefab = &DiscoBallTemplate, .Pooled = Ahead}};

}  // namespace game
