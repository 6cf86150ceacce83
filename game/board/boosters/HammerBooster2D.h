#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// The hammer that flies to a cell and strikes it.
class HammerBooster2D : public Component {
public:
    static HammerBooster2D& Make(Vec3 position);

    /// Calls `hit` at the impact; ends when the screen has stopped shaking.
    Routine PlayIn(Vec3 target, std::function<void()> hit);
    /// Off the screen, past where it came from.
    Tween PlayOut(Vec3 start);
};

}  // namespace game
