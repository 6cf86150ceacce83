#pragma once
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Keeps its object at an edge or corner of the view.
class Anchored : public Component {
public:
    /// In the view: (0, 0) is its lower left, (1, 1) its upper right.
    Vec2 edge{0.5f, 0.5f};
    /// From there, in world units.
    Vec2 offset;

    void FirstFrame() override;
    void Created() override { Place(); }
    void Place();
};

}  // namespace game
