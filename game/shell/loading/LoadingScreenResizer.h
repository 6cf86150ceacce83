#pragma once
#include "engine/drawing/TextRenderer.h"
#include "game/shell/cameras/CameraSizer.h"

namespace game {

/// Sizes the loading screen's own camera.
class LoadingScreenResizer : public CameraSizer {
public:
    Ref<TextRenderer> LoadingText;
    /// Sized once, by the loading screen: later scenes have told `CameraHelper` their own view.
    void Created() override {}
};

}  // namespace game
