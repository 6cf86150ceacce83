#pragma once
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"
#include "game/shell/scenes/Scenes.h"

namespace game {

/// A picture with a tip on the loading screen.
class LoadingInfoDialog : public Component {
public:
    /// Makes them known as resources, by the paths that `PathOf` tells.
    static void Register();
    /// Empty for a type without one.
    static std::string PathOf(LoadingType type);

    /// Any of these may be absent.
    Ref<SpriteRenderer> BackgroundSpriteRenderer, BottomSpriteRenderer;
    Ref<Object> Content;
    /// One picture as wide as the view.
    bool SingleImage = false;

    void Init(const Camera& camera);
    void Fade(float from, float to, float duration);
};

}  // namespace game
