/*
 * Keeps the object tree and its lazily computed world matrices, and hands every life-cycle change
 * to `World`. Setters store local values and mark the subtree as moved; the next `ToWorld`
 * refreshes the marked parents first and multiplies down from them. Reparenting, activation and
 * attaching change links or flags here, then let `World` run the hooks that follow. `Destroy` only
 * queues, and `World::DestroyDoomed` does the work later.
 */
#include "engine/scene/Object.h"

#include <numbers>

#include "engine/scene/World.h"

namespace engine {

namespace {

constexpr float Degree = std::numbers::pi_v<float> / 180;

// Scales first, then turns, then moves: rotation 90 with scale (2, 1) sends the local x axis to
// about (0, 2) and the y axis to (-1, 0). The z scale has no effect here.
Matrix LocalMatrix(Vec3 position, float rotation, Vec3 scale)
{
    float c = 1, s = 0;
    if (rotation != 0) {
        c = std::cos(rotation * Degree);
        s = std::sin(rotation * Degree);
    }
    return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, position.x, position.y, position.z};
}

// A parent flattened to 0 would give an infinite local scale, so the world value is kept instead:
// `Ratio(6, 2)` is 3, `Ratio(6, 0)` is 6.
float Ratio(float a, float b)
{
    return b != 0 ? a / b : a;
}

}  // namespace

Matrix Matrix::Inverse() const
{
    float determinant = xx * yy - xy * yx;
    // A scale of 0 on either axis cannot be undone; x and y then collapse to 0 and only the depth
    // shift is reversed.
    if (determinant == 0) return {0, 0, 0, 0, 0, 0, -z};
    float f = 1 / determinant;
    Matrix inverse{yy * f, -xy * f, -yx * f, xx * f, 0, 0, -z};
    // The offset has to be undone in the already inverted axes: with scale 2 and x 10 it becomes
    // -5, so world 14 gives 14 * 0.5 - 5 = 2.
    Vec2 origin = inverse.Turn({x, y});
    inverse.x = -origin.x;
    inverse.y = -origin.y;
    return inverse;
}

Object& Object::Create(std::string name, Object* parent)
{
    auto* object = new Object(std::move(name));
    World::Instance().AddObject(*object, parent && parent->alive ? parent : nullptr);
    return *object;
}

Object::~Object() = default;

Object* Object::FindChild(std::string_view path) const
{
    std::size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    // The first direct child of that name decides: the rest of the path is sought below it, and
    // its null is final even if a later sibling has the same name.
    for (Object* child : children)
        if (child->name == first) return slash == path.npos ? child : child->FindChild(path.substr(slash + 1));
    for (Object* child : children)
        if (Object* found = child->FindChild(path)) return found;
    return nullptr;
}

void Object::SetParent(Object* newParent, bool keepWorldPlace)
{
    if (!alive || dying || parent == newParent || (newParent && !newParent->alive)) return;
    // Refuses a parent that is this object or lies below it; such a loop would make the recursive
    // walks endless.
    for (Object* above = newParent; above; above = above->parent)
        if (above == this) return;
    // Read before the links change, because all three are worked out through the old parent.
    Vec3 position = Position(), scale = WorldScale();
    float rotation = Rotation();
    std::erase(parent ? parent->children : World::Instance().roots, this);
    parent = newParent;
    (parent ? parent->children : World::Instance().roots).push_back(this);
    kept = false;
    MarkMoved();
    ForgetSortingGroup();
    if (keepWorldPlace) {
        Vec3 above = parent ? parent->WorldScale() : One;
        localScale = {Ratio(scale.x, above.x), Ratio(scale.y, above.y), Ratio(scale.z, above.z)};
        SetRotation(rotation);
        SetPosition(position);
    }
    World::Instance().RefreshActive(*this);
}

void Object::MarkMoved()
{
    // Holds because `ToWorld` clears the parents' marks before its own, so an unmarked object
    // never sits below a marked one.
    if (moved) return;  // then everything below is marked already
    moved = true;
    for (Object* child : children)
        child->MarkMoved();
}

void Object::ForgetSortingGroup()
{
    if (!sortingGroupKnown) return;  // then nothing below knows it either
    sortingGroupKnown = false;
    for (Object* child : children)
        child->ForgetSortingGroup();
}

void Object::SetLocalPosition(Vec3 position)
{
    localPosition = position;
    MarkMoved();
}

void Object::SetLocalRotation(float degrees)
{
    localRotation = degrees;
    MarkMoved();
}

void Object::SetLocalScale(Vec3 scale)
{
    localScale = scale;
    MarkMoved();
}

const Matrix& Object::ToWorld() const
{
    if (moved) {
        Matrix local = LocalMatrix(localPosition, localRotation, localScale);
        toWorld = parent ? parent->ToWorld() * local : local;
        moved = false;
    }
    return toWorld;
}

Vec3 Object::Position() const
{
    const Matrix& m = ToWorld();
    return {m.x, m.y, m.z};
}

void Object::SetPosition(Vec3 position)
{
    SetLocalPosition(parent ? parent->LocalPoint(position) : position);
}

Vec3 Object::LocalPoint(Vec3 world) const
{
    return ToWorld().Inverse().Apply(world);
}

float Object::Rotation() const
{
    // Plain sum in degrees, neither wrapped (350 below 20 gives 370) nor adjusted for mirrored
    // parents.
    return localRotation + (parent ? parent->Rotation() : 0);
}

void Object::SetRotation(float degrees)
{
    SetLocalRotation(degrees - (parent ? parent->Rotation() : 0));
}

Vec3 Object::WorldScale() const
{
    if (!parent) return localScale;
    Vec3 above = parent->WorldScale();
    return {localScale.x * above.x, localScale.y * above.y, localScale.z * above.z};
}

void Object::SetActive(bool on)
{
    if (activeSelf == on || !alive) return;
    activeSelf = on;
    World::Instance().RefreshActive(*this);
}

void Object::Attach(Component& component, unsigned char hooks, int lateOrder)
{
    component.Keep();
    component.object = this;
    Keep();  // given back by the component
    component.hooks = hooks;
    component.lateOrder = lateOrder;
    // Queued after its life has ended, so `DestroyDoomed` finds it dead and calls no hook.
    if (!alive) {  // a component for a dead object is dead itself; the reference it was made with stays valid this
                   // frame
        component.EndLife();
        World::Instance().doomedComponents.push_back(component);
        component.Release();
        return;
    }
    components.push_back(&component);
    // An inactive object, such as one just made inside a build, leaves both steps to
    // `World::Activate`. `Start` ignores a component that is not yet created, so the order
    // matters.
    if (active) {
        World::Instance().CreateComponent(component);
        World::Instance().Start(component);
    }
}

void Object::Destroy()
{
    if (!alive || std::exchange(doomed, true)) return;
    World::Instance().doomedObjects.push_back(*this);
}

void Object::DestroyNow()
{
    if (alive && !dying) World::Instance().DestroyObject(*this);
}

void Object::KeepAcrossScenes()
{
    // Must come first, since a change of parent clears `kept`.
    SetParent(nullptr);
    kept = true;
}

void Object::CountActivity()
{
    ++activity;
    for (Component* component : components)
        ++component->activity;
    for (Object* child : children)
        child->CountActivity();
}

void Object::EndActivity()
{
    CountActivity();
    // Collected and kept alive beforehand, so the loop does not depend on the tree staying
    // unchanged while routines are dropped.
    std::vector<Kept<Component>> all;
    for (Component* component : GetAll<Component>())
        all.push_back(component);
    for (auto& component : all)
        component->StopRoutines();
    activityEnded();
}

void Object::BeginNewLife()
{
    ++life;
    for (Component* component : components)
        World::Instance().BeginNewLife(*component);
    for (Object* child : children)
        child->BeginNewLife();
}

Component::~Component()
{
    if (object) object->Release();
}

bool Component::IsRunning() const
{
    return running && alive;
}

void Component::SetEnabled(bool on)
{
    if (enabled == on || !alive) return;
    enabled = on;
    // On an inactive object only the flag changes; `World::Start` reads it at the next activation.
    if (!object || !object->active) return;
    if (on)
        World::Instance().Start(*this);
    else
        World::Instance().Stop(*this);
}

Run Component::StartRoutine(Routine routine)
{
    if (!alive || !object || !(object->active || goesOnUnseen)) return {};
    return RoutineRunner::Instance().Start(std::move(routine), this);
}

void Component::StopRoutines()
{
    RoutineRunner::Instance().Drop(*this);
}

void Component::Destroy()
{
    if (!alive || std::exchange(doomed, true)) return;
    World::Instance().doomedComponents.push_back(*this);
}

}  // namespace engine
