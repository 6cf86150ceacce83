#pragma once
#include "engine/drawing/TextRenderer.h"
#include "game/shell/cameras/CameraSizer.h"

namespace game {

/// Sizes the loading screen's own camera.
class LoadingScreenResizer : public CameraSizer {
public:
    Ref<TextRenderer> LoadingText;
};

}  // namespace game
