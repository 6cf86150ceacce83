#pragma once
#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Roster.h"

namespace engine {

/// A box that touches can hit, in local units around the object's place.
class Collider : public Component {
public:
    explicit Collider(Vec2 size = {1, 1}, Vec2 offset = {});

    Vec2 size, offset;

    bool Contains(Vec2 world) const;

    /// The front-most one at a world point, whatever its tag: by the drawing order of the nearest renderer on or above
    /// its object, then by depth, then the later one. Null if there is none.
    static Collider* At(Vec2 world);

    void Enabled() override;
    void Disabled() override;

private:
    friend class Roster<Collider>;
    const unsigned creation;
    int rosterPlace = -1;
};

}  // namespace engine
