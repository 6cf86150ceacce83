#include "game/items/Kinds.h"
#include "game/items/cubes/SolidColorItem.h"
#include "game/playscreen/animations/FallListener.h"

namespace game {

namespace {

constexpr int CubesAhead = 165;

const Template CubeTemplate("Cube", [](Object& object) {
    auto& cube = object.Add<SolidColorItem>();
    Object& shape = Object::Create("Shape", &object);
    cube.RelativeContainer = shape;
    cube.FallListener = shape.Add<SquashAndStrechOnFall>();
    cube.CurrentSpriteRenderer = shape.Add<SpriteRenderer>();
    Object& glow = Object::Create("Glow", &shape);
    cube.GlowSpriteRenderer = glow.Add<SpriteRenderer>(Sprites::Get("effects/glow"), Layer::Mechanics);
    cube.GlowSpriteRenderer->size = {2.4f, 2.4f};
    cube.GlowSpriteRenderer->effect.additive = 1;
    cube.GlowSpriteRenderer->SetEnabled(false);
});

}  // namespace

void RegisterCubes()
{
    ItemResourcesManager::Register(ItemType::SolidColor1, [] {
        ItemResources cubes;
        cubes.Prefab = &CubeTemplate;
        cubes.Pooled = CubesAhead;
        return cubes;
    });
}

}  // namespace game
