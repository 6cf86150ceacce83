#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Takes the colours out of a sprite when told to.
class BrelmGrayScale : public Component {
public:
    /// The one on the same object when absent.
    Ref<SpriteRenderer> CurrentSpriteRenderer;
    /// From 0, as it is, to 1, grey.
    float EffectAmount = 1;

    void UpdateGrayScale()
    {
        if (!CurrentSpriteRenderer) CurrentSpriteRenderer = GetObject().Get<SpriteRenderer>();
        if (CurrentSpriteRenderer) CurrentSpriteRenderer->effect.saturation = 1 - EffectAmount;
    }
};

/// Does so whenever it is enabled.
class BrelmFxGrayScale : public BrelmGrayScale {
public:
    void Enabled() override { UpdateGrayScale(); }
};

}  // namespace game
