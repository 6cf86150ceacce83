#include <cmath>

#include "engine/drawing/DrawingOrder.h"
#include "engine/input/Input.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

unsigned lastCreation = 0;

}  // namespace

Collider::Collider(Vec2 size, Vec2 offset) : size(size), offset(offset), creation(++lastCreation) {}

void Collider::Enabled()
{
    Roster<Collider>::Enter(*this);
}

void Collider::Disabled()
{
    Roster<Collider>::Leave(*this);
}

bool Collider::Contains(Vec2 world) const
{
    const Matrix& place = GetObject().ToWorld();
    if (place.xx * place.yy == place.xy * place.yx) return false;  // without area
    const Vec2 local = Vec2(place.Inverse().Apply(world)) - offset;
    return std::abs(local.x) <= size.x / 2 && std::abs(local.y) <= size.y / 2;
}

Collider* Collider::At(Vec2 world)
{
    struct Place {
        DrawingOrder::Path path;
        float nearness;
        unsigned creation;
        auto operator<=>(const Place&) const = default;
    };
    Collider* front = nullptr;
    Place frontPlace;
    for (Collider* collider : Roster<Collider>::All()) {
        if (!collider->Contains(world)) continue;
        const Object& object = collider->GetObject();
        Place place{DrawingOrder::PathOf(object), -object.ToWorld().z, collider->creation};
        if (front && !(frontPlace < place)) continue;
        front = collider;
        frontPlace = std::move(place);
    }
    return front;
}

}  // namespace engine
