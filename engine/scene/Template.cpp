/*
 * Runs the builder inside `World::Build`, which holds back activation until the new object is
 * complete.
 */
#include "engine/scene/Template.h"

#include "engine/scene/World.h"

namespace engine {

Object& Template::Instantiate(Object* parent, Vec3 localPosition, bool active) const
{
    Object* made = nullptr;
    World::Instance().Build([&] {
        made = &Object::Create(name, parent);
        made->SetLocalPosition(localPosition);
        try {
            build(*made);
        } catch (...) {
            made->DestroyNow();
            throw;
        }
        // Done inside the build, so no hook has run yet.
        if (!active) made->SetActive(false);
    });
    return *made;
}

}  // namespace engine
