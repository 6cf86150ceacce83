#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Replaces scenery that no longer moves by one picture of it, once. Its objects have the tag `ToBePhotographed`.
class Photographer : public Component {
public:
    static constexpr const char* ToBePhotographed = "ToBePhotographed";

    /// Sees only the layers of the scenery (one bit each), into a picture of its own.
    Ref<Camera> MasterCamera, SelfCamera;
    Ref<SpriteRenderer> BackgroundDisplayer;
    unsigned Layer1 = ~0u;

    void TakeShot();
};

}  // namespace game
