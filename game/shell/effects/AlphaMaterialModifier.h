#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Keeps what its object draws at an alpha that animations change.
class AlphaMaterialModifier : public Component {
public:
    float AlphaValue = 1;

    void Update() override
    {
        if (auto* renderer = GetObject().Get<Renderer>()) renderer->SetAlpha(AlphaValue);
    }
};

}  // namespace game
