#pragma once
#include "engine/drawing/Camera.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Puts a button near the lower edge of the screen, larger on narrow screens.
class LandingButtonPositionFixer : public Component {
public:
    Ref<Camera> CurrentCamera;

    void FirstFrame() override
    {
        float aspect = CurrentCamera->Aspect(), scale = 1, rise = 1.5f;
        if (aspect >= 0.75f) {
            scale = 0.6612f;
            rise = 0.35f;
        } else if (aspect >= 0.6666666) {
            scale = 0.916f;
            rise = 0.664f;
        }
        GetObject().SetLocalScale(scale);
        GetObject().SetLocalPosition({0, scale - CurrentCamera->orthographicSize + rise});
    }
};

}  // namespace game
