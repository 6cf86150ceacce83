#pragma once
#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/scene/Template.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// Keeps copies of templates for reuse within a scene: the copy recycled first is handed out first. Made when first
/// needed; everything works on the scene's own pool.
class ObjectPool : public SceneSingleton<ObjectPool> {
public:
    struct StartupPool {
        const Template* What;
        int Size;
    };
    enum class StartupPoolMode { OnCreation = 0, OnFirstFrame = 1, CallManually = 2 };
    /// For the scene's builder: pools that are made once, without being asked for.
    std::vector<StartupPool> StartupPools;
    StartupPoolMode TheStartupPoolMode = StartupPoolMode::OnCreation;
    static void CreateStartupPools();

    /// From now on copies of the template are kept when they are recycled; makes the first ones ahead, inactive.
    static void CreatePool(const Template& what, int initialPoolSize = 0);

    /// A copy at a local place: a kept one if there is any, with a new life, or a new one. Without a pool for the
    /// template it is always new, and destroyed when it is recycled.
    static Object& Spawn(const Template& what, Vec3 position = {}, float rotation = 0);
    template <class T>
    static T& Spawn(const Template& what, Vec3 position = {}, float rotation = 0)
    {
        if (T* component = Spawn(what, position, rotation).Get<T>()) return *component;
        throw std::logic_error("template " + what.Name() + " lacks the component asked for");
    }

    /// Ends its routines and tweens, switches it off and keeps it; destroys an object that no pool knows. Parent and
    /// place stay as they are.
    static void Recycle(Object* object);
    static void Recycle(Component* component) { Recycle(component ? &component->GetObject() : nullptr); }
    static void RecycleAll(const Template& what);
    static void RecycleAll();

    static bool IsSpawned(const Object& object);
    static int CountPooled(const Template& what);
    static int CountSpawned(const Template& what);
    static int CountAllPooled();
    /// The living ones.
    static std::vector<Ref<Object>> GetPooled(const Template& what);
    static std::vector<Ref<Object>> GetSpawned(const Template& what);
    static void DoActionInPool(const Template& what, const std::function<void(Object&)>& action);

    static void DestroyPooled(const Template& what);
    /// The spawned ones as well.
    static void DestroyAll(const Template& what);

    void Created() override;
    void FirstFrame() override;

private:
    struct Pool {
        /// A queue: those before `next` have been handed out.
        std::vector<Ref<Object>> waiting;
        std::size_t next = 0;
        std::vector<Kept<Object>> spawned;
    };
    struct Place {
        Pool* pool;
        std::size_t index;
    };

    static ObjectPool& Get();
    Pool* Find(const Template& what);
    Object* TakeWaiting(Pool& pool);
    void Remember(Pool& pool, Object& object);
    void Forget(const Place& place);
    void Recycle(Pool& pool);

    bool startupPoolsCreated = false;
    std::unordered_map<const Template*, Pool> pools;
    std::vector<Pool*> inOrder;
    std::unordered_map<const Object*, Place> spawned;
};

}  // namespace game
