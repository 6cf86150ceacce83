#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Gives a sprite other colours. Set the fields, then call `CallUpdate`.
class BrelmFxColorChange : public Component {
public:
    /// The one on the same object when absent.
    Ref<SpriteRenderer> CurrentSpriteRenderer;
    float Alpha = 1;
    /// Degrees back on the colour circle; 360 changes nothing.
    float HueShift = 360;
    float Saturation = 1, ValueBrightness = 1;

    void Created() override
    {
        if (!CurrentSpriteRenderer) CurrentSpriteRenderer = GetObject().Get<SpriteRenderer>();
        CallUpdate();
    }
    void CallUpdate()
    {
        if (!CurrentSpriteRenderer) return;
        Effect& effect = CurrentSpriteRenderer->effect;
        effect.hue = 360 - HueShift;
        effect.saturation = Saturation;
        effect.value = ValueBrightness;
        CurrentSpriteRenderer->SetAlpha(Alpha);
    }
};

}  // namespace game
