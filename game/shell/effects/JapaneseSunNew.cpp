/*
 * Builds a ring of rays from the fields, as meshes shaped by ShapeRay or as pictures. UpdateRays
 * replaces everything below the object, so changed fields show only after it is called again.
 */
#include "game/shell/effects/JapaneseSunNew.h"

#include <cmath>
#include <numbers>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Object.h"

namespace game {

namespace {

constexpr float Radians = std::numbers::pi_v<float> / 180;

}  // namespace

void JapaneseSunNew::UpdateRays()
{
    // Walks over a copy, as destroying a child changes the list. Every child goes, not just the
    // old container.
    for (Object* child : std::vector(GetObject().Children()))
        child->DestroyNow();
    Object& container = Object::Create("Container");
    container.SetParent(&GetObject(), false);
    for (int i = 0; i < Count; ++i) {
        // With 5 rays the second has a turn of 72 degrees; an offset of 10 places it at 82 but
        // leaves its turn at 72.
        float turn = 360.f / float(Count) * float(i), place = (turn + float(RotationOffset)) * Radians;
        Object& object = Object::Create("Ray_" + std::to_string(i));
        object.SetParent(&container, false);
        object.SetLocalPosition({-std::cos(place) * Radius, -std::sin(place) * Radius});
        object.SetLocalRotation(turn);
        Renderer* ray;
        if (UseMesh) {
            auto& mesh = object.Add<MeshRenderer>();
            ShapeRay(mesh);
            ray = &mesh;
        } else {
            ray = &object.Add<SpriteRenderer>(Sprite);
            ray->color = TintColor;
        }
        ray->SetOrder(RaySortingLayer, RaySortingOrder);
        ray->effect.additive = Additive;
    }
}

void JapaneseSunNew::ShapeRay(MeshRenderer& ray) const
{
    // An angle of 10 and a length of 5 give half a width of about 0.44 at the outer end, and 0.22
    // at the middle when MidPos is 0.5, so the sides stay straight.
    float half = std::tan(RayAngle / 2 * Radians) * RayLength, middle = RayLength * MidPos;
    ray.sprite = Sprites::Get("effects/white");
    Vec2 inside{0.5f, 0.5f};
    ray.vertices = {{{}, inside, RayColorInner},
                    {{middle, half * MidPos}, inside, RayColorMid},
                    {{middle, -half * MidPos}, inside, RayColorMid},
                    {{RayLength, half}, inside, RayColorOuter},
                    {{RayLength, -half}, inside, RayColorOuter}};
    ray.indices = {0, 1, 2, 1, 3, 2, 3, 4, 2};
}

}  // namespace game
