/*
 * Owns the object tree and drives the hooks of its components. Activation marks a whole subtree,
 * then creates its components, then starts them; deactivation and destruction stop them again. The
 * frame passes walk `updates` and `lateUpdates`, whose entries carry a life number so that
 * outdated ones are skipped and removed later. Hooks may add, move or destroy objects, so the
 * loops around them use kept copies or indices, and `Destroy` requests wait for `DestroyDoomed`.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/core/Guarded.h"

namespace engine {

namespace {

void CollectTree(Object& top, std::vector<Object*>& into)
{
    into.push_back(&top);
    for (Object* child : top.Children())
        CollectTree(*child, into);
}

}  // namespace

World& World::Instance()
{
    // Never deleted, so that destructors of static objects can still reach it at exit.
    static auto* world = new World;
    return *world;
}

void World::AddObject(Object& object, Object* parent)
{
    // The tree's own reference, released in `DestroyObject`; parent and child pointers hold none.
    object.Keep();
    object.parent = parent;
    (parent ? parent->children : roots).push_back(&object);
    if (building > 0)
        unfinished.push_back(&object);
    else
        RefreshActive(object);
}

void World::Build(const std::function<void()>& build)
{
    ++building;
    // A destructor does this so that the count also falls when the builder throws. Only the
    // outermost build activates.
    struct End {
        World& world;
        ~End()
        {
            if (--world.building == 0) {
                // Emptied before any hook runs, so builds started by hooks gather their own list.
                auto made = std::exchange(world.unfinished, {});
                // Keeps only the tops. If a build makes a panel with a button, both are listed;
                // the button is dropped because the panel is not active yet, and activating the
                // panel then reaches it.
                std::erase_if(made, [](Object* object) {
                    return !object->activeSelf || (object->parent && !object->parent->active);
                });
                world.Activate(made);
            }
        }
    } end{*this};
    build();
}

void World::RefreshActive(Object& object)
{
    if (!object.alive) return;
    bool shouldBe = object.activeSelf && (!object.parent || object.parent->active);
    if (shouldBe == object.active) return;
    // Deactivation takes effect even during a build; only activation is put off.
    if (!shouldBe)
        Deactivate(object);
    else if (building > 0)
        unfinished.push_back(&object);
    else
        Activate({&object});
}

void World::Activate(const std::vector<Object*>& tops)
{
    std::vector<Kept<Object>> objects;
    auto mark = [&](auto& self, Object& object) -> void {
        // Skips objects listed twice, and cuts off the whole subtree of one that is inactive
        // itself.
        if (object.active || !object.activeSelf) return;
        object.active = true;
        objects.push_back(object);
        for (Object* child : object.children)
            self(self, *child);
    };
    for (Object* top : tops)
        mark(mark, *top);

    std::vector<Kept<Component>> components;
    for (auto& object : objects)
        for (Component* component : object->components)
            components.push_back(component);
    for (auto& component : components)
        if (component->object->active) CreateComponent(*component);
    for (auto& component : components)
        if (component->object->active) Start(*component);
}

void World::Deactivate(Object& top)
{
    std::vector<Object*> tree;
    CollectTree(top, tree);
    std::vector<Kept<Object>> stopped;
    // All flags fall before the first disabled hook, so hooks see the whole subtree inactive.
    for (Object* object : tree)
        if (std::exchange(object->active, false)) stopped.push_back(object);
    for (auto& object : stopped)
        for (std::size_t i = 0; i < object->components.size(); ++i)
            Stop(*Kept(object->components[i]));
}

void World::CreateComponent(Component& component)
{
    if (component.created || !component.alive) return;
    component.created = true;
    EnterLast(component);
    Guarded("created hook", [&] { component.Created(); });
}

void World::EnterLast(Component& component)
{
    if (component.hooks & HasUpdate) updates.push_back({component, component.life});
    if (component.hooks & HasLateUpdate) {
        // Breaks ties between equal `lateOrder` values, as `std::sort` does not preserve their
        // order.
        component.serial = ++serials;
        lateUpdates.push_back({component, component.life});
        lateUnsorted = true;
    }
}

void World::BeginNewLife(Component& component)
{
    // Makes the present list entries outdated; fresh ones go to the end, as if the component were
    // new. One not yet created has no entries to replace.
    ++component.life;
    if (!component.created || !(component.hooks & (HasUpdate | HasLateUpdate))) return;
    EnterLast(component);
    listsHaveDead = true;
}

void World::Start(Component& component)
{
    if (component.running || !component.enabled || !component.created || !component.alive) return;
    component.running = true;
    // Updates are held back until the first-frame hook has run; without such a hook they may begin
    // at once. Re-enabling before then can list a component twice, which `RunFirstFrames`
    // tolerates through `started`.
    if (!component.started) {
        if (component.hooks & HasFirstFrame)
            fresh.push_back(component);
        else
            component.started = true;
    }
    Guarded("enabled hook", [&] { component.Enabled(); });
}

void World::Stop(Component& component)
{
    // Comes before the `running` test because a disabled component can still have routines.
    // Disabling alone leaves them going, as the object is still active.
    if (!component.object->active && !component.goesOnUnseen) RoutineRunner::Instance().Drop(component);
    if (!std::exchange(component.running, false)) return;
    Guarded("disabled hook", [&] { component.Disabled(); });
}

void World::RunFirstFrames()
{
    // The list is swapped out, so components started by these hooks wait for the next call. One
    // that is not running now is listed again by its next `Start`.
    for (auto& component : std::exchange(fresh, {}))
        if (component->running && !std::exchange(component->started, true))
            Guarded("first frame", [&] { component->FirstFrame(); });
}

void World::RunUpdates()
{
    // The count is fixed first, so components created during the pass wait for the next one; an
    // index stays usable when the list grows.
    for (std::size_t i = 0, count = updates.size(); i < count; ++i)
        if (Component& component = *updates[i].Runs; updates[i].IsValid() && component.running && component.started)
            Guarded("update", [&] { component.Update(); });
}

void World::RunLateUpdates()
{
    if (std::exchange(lateUnsorted, false))
        std::sort(lateUpdates.begin(), lateUpdates.end(), [](const auto& a, const auto& b) {
            // Lower order first, then earlier entry: (-1, 9) comes before (0, 2), and that before
            // (0, 5).
            return std::pair(a.Runs->lateOrder, a.Runs->serial) < std::pair(b.Runs->lateOrder, b.Runs->serial);
        });
    for (std::size_t i = 0, count = lateUpdates.size(); i < count; ++i)
        if (Component& component = *lateUpdates[i].Runs;
            lateUpdates[i].IsValid() && component.running && component.started)
            Guarded("late update", [&] { component.LateUpdate(); });
}

void World::DestroyDoomed()
{
    // Repeats because destroyed hooks may doom more.
    while (!doomedObjects.empty() || !doomedComponents.empty()) {
        for (auto& component : std::exchange(doomedComponents, {}))
            if (component->alive) DestroyComponent(*component);
        for (auto& object : std::exchange(doomedObjects, {}))
            if (object->alive) DestroyObject(*object);
    }
    if (!std::exchange(listsHaveDead, false)) return;
    std::erase_if(fresh, [](const auto& component) { return !component->alive; });
    for (auto* list : {&updates, &lateUpdates})
        std::erase_if(*list, [](const Turn& turn) { return !turn.IsValid(); });
}

void World::CallDestroyed(Component& component)
{
    // Also ends routines that `Stop` spared, such as those of `goesOnUnseen` components.
    RoutineRunner::Instance().Drop(component);
    // No destroyed hook without a created one, and never a second, even if the hook destroys its
    // own object.
    if (!component.created || std::exchange(component.destroyed, true)) return;
    Guarded("destroyed hook", [&] { component.Destroyed(); });
}

void World::DestroyComponent(Component& component)
{
    Kept<Component> kept(component);
    Stop(component);
    CallDestroyed(component);
    if (!component.alive) return;  // the hook has destroyed the whole object
    component.EndLife();
    listsHaveDead = true;
    std::erase(component.object->components, &component);
    component.Release();
}

void World::DestroyObject(Object& top)
{
    Kept<Object> kept(top);
    if (top.active) Deactivate(top);
    if (!top.alive || top.dying) return;  // a disabled hook was faster
    std::vector<Kept<Object>> objects;
    auto collect = [&](auto& self, Object& object) -> void {
        // Descends even into objects already collected, since a hook may have added children below
        // them.
        if (!std::exchange(object.dying, true)) objects.push_back(object);
        for (Object* child : object.children)
            self(self, *child);
    };
    collect(collect, top);
    // Collects again after each round and ends when a round brings nothing new.
    for (std::size_t next = 0; next < objects.size(); collect(collect, top))  // hooks may add children
        for (; next < objects.size(); ++next)
            for (std::size_t i = 0; i < objects[next]->components.size(); ++i)
                CallDestroyed(*Kept(objects[next]->components[i]));

    // Unlinked only now, so the destroyed hooks still found the tree whole.
    std::erase(top.parent ? top.parent->children : roots, &top);
    // These are bare pointers, and the end of a build would otherwise touch released objects.
    std::erase_if(unfinished, [](Object* object) { return object->dying; });
    listsHaveDead = true;
    for (auto& object : objects) {
        object->EndLife();
        for (Component* component : std::exchange(object->components, {})) {
            component->EndLife();
            component->Release();
        }
        object->children.clear();
        object->parent = nullptr;
        object->Release();
    }
}

void World::SendPaused(bool paused)
{
    // Disabled components are told as well; only creation and an active object count.
    VisitActive([&](Object& object) {
        for (std::size_t i = 0; i < object.components.size(); ++i)
            if (Kept component = object.components[i]; component->created)
                Guarded("pause hook", [&] { component->Paused(paused); });
    });
}

void World::SendQuit()
{
    VisitActive([&](Object& object) {
        for (std::size_t i = 0; i < object.components.size(); ++i)
            if (Kept component = object.components[i]; component->created)
                Guarded("quit hook", [&] { component->Quit(); });
    });
}

void World::VisitActive(const std::function<void(Object&)>& visit) const
{
    std::vector<Object*> tree;
    for (Object* root : roots)
        CollectTree(*root, tree);
    std::vector<Kept<Object>> objects(tree.begin(), tree.end());
    // Tested right before each visit, as earlier visits may have deactivated or destroyed the
    // object.
    for (auto& object : objects)
        if (object->active && object->alive) visit(*object);
}

void World::ClearScene()
{
    std::vector<Kept<Object>> scene;
    for (Object* root : roots)
        if (!root->kept) scene.push_back(root);
    for (auto& root : scene)
        if (root->alive && !root->parent) DestroyObject(*root);
    DestroyDoomed();
}

void World::Reset()
{
    // Takes kept roots too, and goes on until roots added by hooks are gone as well.
    while (!roots.empty())
        DestroyObject(*roots.front());
    DestroyDoomed();
    fresh.clear();
    updates.clear();
    lateUpdates.clear();
}

}  // namespace engine
