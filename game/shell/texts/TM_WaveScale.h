#pragma once
#include "engine/tween/Tween.h"
#include "game/shell/texts/TextCurver.h"

namespace game {

/// Bends the text on its object and lets its letters pop up one after the other.
class TM_WaveScale : public Component {
public:
    /// As in `TextCurver`.
    AnimationCurve VertexCurve2 = TextCurver::DefaultCurve();
    float CurveScale = 1;

    /// Seconds that a letter grows, and from one letter to the next.
    void SetParameters(float growth, float next, float easeOverShoot);
    void Animate();
    void Destroyed() override;

private:
    void Shape(std::vector<TextRenderer::Glyph>& glyphs) const;

    float duration = 0.3f, delay = 0.03f, overshoot = 6.21f;
    float elapsed = 0;
    Tween wave;
};

}  // namespace game
