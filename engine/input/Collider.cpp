/*
 * Finds the front-most touchable box under a world point. Colliders stand in a roster while
 * enabled, and At walks through it, drops those that miss the point or are masked there, and keeps
 * the one with the greatest place in the drawing order.
 */
#include "engine/input/Collider.h"

#include <cmath>

#include "engine/drawing/Mask.h"
#include "engine/drawing/frame/DrawingOrder.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

unsigned lastCreation = 0;

/// What a rectangular mask around it hides cannot be touched.
bool IsCutAway(const Object& object, Vec2 world)
{
    const Renderer* shown = object.Get<Renderer>();
    // An object whose own renderer isn't masked inside stays touchable everywhere; one without a
    // renderer still obeys the mask above it.
    if (shown && shown->masking != Renderer::Masking::Inside) return false;
    const Mask* mask = object.GetInParents<Mask>();
    return mask && !mask->sprite && !mask->area.Contains(mask->GetObject().LocalPoint(world));
}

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
    // A scale of 0 on one axis makes both products equal, and such a matrix has no inverse.
    if (place.xx * place.yy == place.xy * place.yx) return false;  // without area
    const Vec2 local = Vec2(place.Inverse().Apply(world)) - offset;
    // The edges count as inside: a width of 1 reaches from -0.5 to 0.5 around the offset.
    return std::abs(local.x) <= size.x / 2 && std::abs(local.y) <= size.y / 2;
}

Collider* Collider::At(Vec2 world)
{
    struct Place {
        DrawingOrder::Path path;
        float nearness;
        unsigned creation;
        // Compares the members in the order they are declared, so moving one changes which box
        // wins.
        auto operator<=>(const Place&) const = default;
    };
    Collider* front = nullptr;
    Place frontPlace;
    for (Collider* collider : Roster<Collider>::All()) {
        if (!collider->Contains(world)) continue;
        const Object& object = collider->GetObject();
        if (IsCutAway(object, world)) continue;
        // Depth is negated so that a smaller z counts as nearer.
        Place place{DrawingOrder::PathOf(object), -object.ToWorld().z, collider->creation};
        if (front && !(frontPlace < place)) continue;
        front = collider;
        frontPlace = std::move(place);
    }
    return front;
}

}  // namespace engine
