#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Scales a picture so that it covers a camera's view, whatever the screen's shape, or only its width. It keeps its own
/// proportions.
class Covering : public Component {
public:
    Ref<Camera> camera;
    bool onlyWidth = false;

    void FirstFrame() override;
    void Fit();
};

}  // namespace game
