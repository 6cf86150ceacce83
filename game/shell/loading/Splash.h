#pragma once
#include "engine/drawing/Camera.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// The first picture that the player sees. The boot scene and the first loading screen show the same.
struct Splash {
    Ref<SpriteRenderer> background, rays, top, bottom, logo, logoShadow;

    static constexpr float ShadowAlpha = 0.392f, RaysAlpha = 0.3f;
    static Splash Build(Screen& screen, Camera& camera);
};

}  // namespace game
