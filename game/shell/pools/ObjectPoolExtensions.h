/*
 * Forwards free functions to the static calls of `ObjectPool`, so they act on the scene's own
 * pool; recycling takes references here, which leaves no null case.
 */
#pragma once
#include "game/shell/pools/ObjectPool.h"

namespace game {

// The pool's everyday calls by their short names.

inline Object& Spawn(const Template& what, Vec3 position = {}, float rotation = 0)
{
    return ObjectPool::Spawn(what, position, rotation);
}
template <class T>
T& Spawn(const Template& what, Vec3 position = {}, float rotation = 0)
{
    return ObjectPool::Spawn<T>(what, position, rotation);
}
inline void Recycle(Object& object)
{
    ObjectPool::Recycle(&object);
}
inline void Recycle(Component& component)
{
    ObjectPool::Recycle(&component);
}

}  // namespace game
