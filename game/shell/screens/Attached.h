#pragma once
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Keeps its object at its place on another one, such as a bar or a button, which moves with the size of the window.
class Attached : public Component {
public:
    /// From where both are now.
    static void To(Object& other, Object& part);

private:
    void Follow();

    Ref<Object> other;
    Vec3 place, scale;
};

}  // namespace game
