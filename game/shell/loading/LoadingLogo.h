#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Places the game's logo in the upper left of a camera's view.
class LoadingLogo : public Component {
public:
    /// World units at scale 1.
    static constexpr float Width = 4.23f, Height = 4.03f;

    Ref<Camera> CurrentCamera;

    void FirstFrame() override;
    void Place();
};

}  // namespace game
