#pragma once
#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// The area of a dialog that counts as inside it, relative to its middle at scale 1.
class TouchBounds : public Component {
public:
    Vec2 Size, Offset;
};

}  // namespace game
