/*
 * Hands out copies of templates and takes them back, with one `Pool` for each template, keyed by
 * its address. `Spawn` moves a copy from the pool's `waiting` queue to its `spawned` list or makes
 * a new one; `Recycle` leads it back to the end of the queue. The map `spawned` tells which pool a
 * copy belongs to and its index in the list, so recycling needs no search; list and map must
 * change together.
 */
#include "game/shell/pools/ObjectPool.h"

namespace game {

ObjectPool& ObjectPool::Get()
{
    ObjectPool* pool = InstanceOrNull();
    return pool ? *pool : Object::Create("ObjectPool").Add<ObjectPool>();
}

void ObjectPool::Created()
{
    if (TheStartupPoolMode == StartupPoolMode::OnCreation) CreateStartupPools();
}

void ObjectPool::FirstFrame()
{
    if (TheStartupPoolMode == StartupPoolMode::OnFirstFrame) CreateStartupPools();
}

void ObjectPool::CreateStartupPools()
{
    ObjectPool& self = Get();
    // The flag is set before the pools are made, so a second call does nothing.
    if (std::exchange(self.startupPoolsCreated, true)) return;
    for (const StartupPool& pool : self.StartupPools)
        CreatePool(*pool.What, pool.Size);
}

ObjectPool::Pool* ObjectPool::Find(const Template& what)
{
    auto found = pools.find(&what);
    return found == pools.end() ? nullptr : &found->second;
}

void ObjectPool::CreatePool(const Template& what, int initialPoolSize)
{
    ObjectPool& self = Get();
    // An existing pool is left as it is, even if another size is asked for.
    if (self.Find(what)) return;
    // Pointers into an `unordered_map` stay valid when it grows, so `inOrder` and `Place` may hold
    // them.
    Pool& pool = self.pools[&what];
    self.inOrder.push_back(&pool);
    for (int i = 0; i < initialPoolSize; ++i)
        pool.waiting.push_back(what.Instantiate(nullptr, {}, false));
}

Object* ObjectPool::TakeWaiting(Pool& pool)
{
    Object* taken = nullptr;
    while (!taken && pool.next < pool.waiting.size()) {
        taken = pool.waiting[pool.next].Get();
        if (taken && taken->IsDoomed()) taken = nullptr;
        pool.waiting[pool.next++] = nullptr;
    }
    // Handed-out slots are cut off only once they are more than half, which keeps the moving
    // cheap: with 40 of 70 gone, 30 stay and `next` is 0.
    if (pool.next > 32 && pool.next * 2 > pool.waiting.size()) {
        pool.waiting.erase(pool.waiting.begin(), pool.waiting.begin() + long(pool.next));
        pool.next = 0;
    }
    return taken;
}

Object& ObjectPool::Spawn(const Template& what, Vec3 position, float rotation)
{
    ObjectPool& self = Get();
    Pool* pool = self.Find(what);
    Object* object = pool ? self.TakeWaiting(*pool) : nullptr;
    if (object) {
        object->BeginNewLife();
        object->SetLocalPosition(position);
        object->SetLocalRotation(rotation);
        self.Remember(*pool, *object);
        // Activation comes last, so that code it sets off finds the copy placed and recorded.
        object->SetActive(true);
        return *object;
    }
    Object& made = what.Instantiate(nullptr, position);
    made.SetLocalRotation(rotation);
    if (pool) self.Remember(*pool, made);
    return made;
}

void ObjectPool::Remember(Pool& pool, Object& object)
{
    spawned[&object] = {&pool, pool.spawned.size()};
    pool.spawned.push_back(object);
}

void ObjectPool::Forget(const Place& place)
{
    auto& list = place.pool->spawned;
    // The last entry fills the gap and its index is corrected: dropping index 1 of 4 moves entry 3
    // to 1.
    if (place.index + 1 < list.size()) {
        list[place.index] = std::move(list.back());
        spawned[list[place.index].Get()].index = place.index;
    }
    list.pop_back();
}

void ObjectPool::Recycle(Object* object)
{
    if (!object) return;
    ObjectPool& self = Get();
    auto found = self.spawned.find(object);
    if (found == self.spawned.end()) {
        object->Destroy();
        return;
    }
    // Keeps hold of the object, since `Forget` drops the list's own hold and it is still used
    // below.
    Kept<Object> kept(object);
    Place place = found->second;
    self.spawned.erase(found);
    self.Forget(place);
    // A copy destroyed while it was out is only struck off, not queued.
    if (!object->IsAlive()) return;
    object->EndActivity();
    object->SetActive(false);
    place.pool->waiting.push_back(object);
}

void ObjectPool::Recycle(Pool& pool)
{
    // Works on a copy of the list, as each recycling reorders it; the check skips those already
    // recycled on the way.
    for (auto& object : std::vector(pool.spawned))
        if (spawned.contains(object.Get())) Recycle(object.Get());
}

void ObjectPool::RecycleAll(const Template& what)
{
    ObjectPool& self = Get();
    if (Pool* pool = self.Find(what)) self.Recycle(*pool);
}

void ObjectPool::RecycleAll()
{
    ObjectPool& self = Get();
    for (Pool* pool : std::vector(self.inOrder))
        self.Recycle(*pool);
}

bool ObjectPool::IsSpawned(const Object& object)
{
    return Get().spawned.contains(&object);
}

int ObjectPool::CountPooled(const Template& what)
{
    return int(GetPooled(what).size());
}

int ObjectPool::CountSpawned(const Template& what)
{
    return int(GetSpawned(what).size());
}

int ObjectPool::CountAllPooled()
{
    int count = 0;
    for (Pool* pool : Get().inOrder)
        for (auto& object : pool->waiting)
            count += bool(object);
    return count;
}

std::vector<Ref<Object>> ObjectPool::GetPooled(const Template& what)
{
    std::vector<Ref<Object>> found;
    if (Pool* pool = Get().Find(what))
        for (auto& object : pool->waiting)
            if (object) found.push_back(object);
    return found;
}

std::vector<Ref<Object>> ObjectPool::GetSpawned(const Template& what)
{
    std::vector<Ref<Object>> found;
    if (Pool* pool = Get().Find(what))
        for (auto& object : pool->spawned)
            if (object->IsAlive()) found.push_back(object.Get());
    return found;
}

void ObjectPool::DoActionInPool(const Template& what, const std::function<void(Object&)>& action)
{
    for (auto& object : GetPooled(what))
        if (object) action(*object);
}

void ObjectPool::DestroyPooled(const Template& what)
{
    for (auto& object : GetPooled(what))
        object->Destroy();
    if (Pool* pool = Get().Find(what)) {
        pool->waiting.clear();
        pool->next = 0;
    }
}

void ObjectPool::DestroyAll(const Template& what)
{
    // Spawned ones go into the queue first, so that the next call destroys them too. The pool
    // itself stays.
    RecycleAll(what);
    DestroyPooled(what);
}

}  // namespace game
