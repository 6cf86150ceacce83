#pragma once
#include <stdexcept>
#include <string>
#include <typeinfo>

#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Base of components of which a scene has one: `class ParticlePool : public SceneSingleton<ParticlePool>`. The newest
/// one made is the instance; none is left when it is destroyed.
template <class T, class Base = Component>
class SceneSingleton : public Base {
public:
    /// Throws when there is none.
    static T& Instance()
    {
        if (T* instance = InstanceOrNull()) return *instance;
        throw Gone(std::string("the scene has no ") + typeid(T).name());
    }
    static T* InstanceOrNull() { return static_cast<T*>(instance.Get()); }

protected:
    SceneSingleton() { instance = this; }

private:
    static inline Ref<SceneSingleton> instance;
};

}  // namespace game
