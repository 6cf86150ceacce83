/*
 * Keeps renderers on the roster while they are enabled and finds the sorting group an object
 * belongs to. `SortingGroup::Of` stores its answer on each object it passes, so a group that turns
 * on or off makes its object forget it.
 */
#include "engine/drawing/Renderer.h"

#include "engine/scene/Object.h"

namespace engine {

namespace {

// Shared by renderers and groups, so the two can be compared when all else is equal.
unsigned lastCreation = 0;

}  // namespace

Renderer::Renderer() : creation(++lastCreation) {}

void Renderer::MarkDecoration(const Object& moving)
{
    for (Renderer* renderer : moving.GetAll<Renderer>())
        renderer->decorates = true;
}

void Renderer::Enabled()
{
    Roster<Renderer>::Enter(*this);
}

void Renderer::Disabled()
{
    Roster<Renderer>::Leave(*this);
}

// Adds up how far both local sides reach along each world axis: 2 by 1 turned by 90 degrees gives
// 1 by 2.
Rect Renderer::Bounds() const
{
    const Matrix& place = GetObject().ToWorld();
    Rect local = LocalBounds();
    Vec2 center = place.Apply(local.Center());
    return Rect::Around(center, {std::abs(place.xx * local.width) + std::abs(place.yx * local.height),
                                 std::abs(place.xy * local.width) + std::abs(place.yy * local.height)});
}

SortingGroup::SortingGroup() : creation(++lastCreation) {}

void SortingGroup::Enabled()
{
    active = true;
    GetObject().ForgetSortingGroup();
}

void SortingGroup::Disabled()
{
    active = false;
    GetObject().ForgetSortingGroup();
}

SortingGroup* SortingGroup::Of(const Object& object)
{
    if (object.sortingGroupKnown) return object.sortingGroup;
    object.sortingGroup = object.parent ? Of(*object.parent) : nullptr;
    // An active group on the object itself overrides the parent's.
    for (Component* component : object.components)
        if (auto* group = dynamic_cast<SortingGroup*>(component); group && group->active) object.sortingGroup = group;
    object.sortingGroupKnown = true;
    return object.sortingGroup;
}

SortingGroup* SortingGroup::Outer() const
{
    // Starts at the parent, as `Of` on its own object could return this very group.
    const Object* above = standsOut ? nullptr : GetObject().Parent();
    return above ? Of(*above) : nullptr;
}

}  // namespace engine
