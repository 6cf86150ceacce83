#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

/// Everything that exists: the tree of objects, their hooks, and what is to be destroyed. Driven by the frame loop.
class World {
public:
    static World& Instance();

    // The phases of a frame that belong to objects.
    void RunFirstFrames();
    void RunUpdates();
    void RunLateUpdates();
    void DestroyDoomed();

    void SendPaused(bool paused);
    void SendQuit();

    /// Objects and components made by `build` get their created hooks when the outermost `Build` returns.
    void Build(const std::function<void()>& build);
    /// Destroys what is not kept across scenes.
    void ClearScene();
    /// Destroys everything: for tests and for the end of the program.
    void Reset();

    const std::vector<Object*>& Roots() const { return roots; }
    /// Calls `visit` for every object that is active, parents first.
    void VisitActive(const std::function<void(Object&)>& visit) const;

private:
    friend class Object;
    friend class Component;

    /// A component's place in the order of a frame. It loses it with its life.
    struct Turn {
        Kept<Component> Runs;
        unsigned Life;
        bool IsValid() const { return Runs->IsAlive() && Runs->Life() == Life; }
    };

    void AddObject(Object& object, Object* parent);
    void RefreshActive(Object& object);
    void Activate(const std::vector<Object*>& tops);
    void Deactivate(Object& top);
    void Start(Component& component);
    void Stop(Component& component);
    void CreateComponent(Component& component);
    void EnterLast(Component& component);
    /// What a pool hands out again runs after all others, like a new one: the same game whatever was played before.
    void BeginNewLife(Component& component);
    void DestroyObject(Object& object);
    void DestroyComponent(Component& component);
    void CallDestroyed(Component& component);

    std::vector<Object*> roots;
    std::vector<Object*> unfinished;  // made inside a builder, in order
    int building = 0, serials = 0;
    std::vector<Kept<Component>> fresh;
    std::vector<Turn> updates, lateUpdates;
    std::vector<Kept<Object>> doomedObjects;
    std::vector<Kept<Component>> doomedComponents;
    bool listsHaveDead = false, lateUnsorted = false;
};

}  // namespace engine
