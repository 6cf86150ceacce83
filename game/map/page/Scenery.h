#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Drifts across the view, again and again.
class DriftingCloud : public Component {
public:
    /// Units a second, to the right when positive.
    float speed = 0.2f;
    float halfWidth = 2;
    void Update() override;
};

/// What moves on a land: clouds in its sky, the nearer ones larger and faster, and two visitors beside the level
/// button.
class Scenery : public Component {
public:
    static Scenery& Add(Object& page, Object& sky, Object& ground);
    /// The friends of whoever lives there come to see it.
    void Visit(int land);

private:
    std::vector<Ref<SpriteRenderer>> clouds, visitors;
};

/// Swings gently around its own place.
void Sway(Object& hanging);

}  // namespace game
