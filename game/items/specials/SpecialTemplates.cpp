#include "game/board/look/CanCastShadowComponent.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/specials/BombItem.h"
#include "game/items/specials/DiscoBallItem.h"
#include "game/items/specials/DiscoBallParts.h"
#include "game/items/specials/HorizontalRocketItem.h"
#include "game/playscreen/effects/Emitter.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

constexpr int Ahead = 10;

template <class Rocket>
void BuildRocket(Object& object, const char* picture, int stepX, int stepY)
{
    auto& rocket = object.Add<Rocket>();
    AddShape(rocket, picture);
    if (rocket.CanCastShadow()) AddShadow(rocket);
    rocket.Heads = {RocketHead::Add(object, -stepX, -stepY), RocketHead::Add(object, stepX, stepY)};
}

const Template HorizontalRocket("HorizontalRocket", [](Object& object) {
    BuildRocket<HorizontalRocketItem>(object, "items/rocket_horizontal", 1, 0);
});
const Template VerticalRocket("VerticalRocket", [](Object& object) {
    BuildRocket<VerticalRocketItem>(object, "items/rocket_vertical", 0, 1);
});

const Template Bomb("Bomb", [](Object& object) {
    auto& bomb = object.Add<BombItem>();
    Object& shape = AddShape(bomb, "items/bomb");
    AddShadow(bomb);
    Object& fuse = Object::Create("Fuse", &shape);
    fuse.SetLocalPosition({0.34f, 0.38f});
    bomb.Particle = fuse;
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
                                         .FollowsObject = true},
                                        1500);
    sparks.playsOnCreation = true;
});

const Template DiscoBall("DiscoBall", [](Object& object) {
    auto& ball = object.Add<DiscoBallItem>();
    AddDiscoBall(ball);
    AddShadow(ball);
});

}  // namespace

void RegisterSpecials()
{
    ItemResourcesManager::Register(ItemType::Rocket, [] {
        ItemResources rockets;
        rockets.Prefab = &HorizontalRocket;
        rockets.Pooled = Ahead;
        rockets.Variants = {{TiledEditorId::RocketVertical, &VerticalRocket}};
        return rockets;
    });
    ItemResourcesManager::Register(ItemType::Bomb, Bomb, Ahead);
    ItemResourcesManager::Register(ItemType::DiscoBall, DiscoBall, Ahead);
}

void RegisterBubble()
{
    ItemResourcesManager::Register(ItemType::Bubble, [] {
        ItemResources bubble;
        bubble.Particles = {&ParticlePool::BubbleExplosion};
        for (const char* sound : {"ItemBubble_1", "ItemBubble_2", "ItemBubble_3"})
            bubble.AudioClips.push_back({AudioTag::ItemBubble, Audio::Get(sound)});
        return bubble;
    });
}

}  // namespace game
