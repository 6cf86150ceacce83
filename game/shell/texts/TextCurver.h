#pragma once
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"
#include "game/shell/texts/AnimationCurve.h"

namespace game {

/// Bends the line of text on its object: each letter is lifted by the curve and turned along it. Changes of the text,
/// the curve and the scale show at once.
class TextCurver : public Component {
public:
    /// Height in units over the width of the line, from 0 to 1.
    AnimationCurve VertexCurve = DefaultCurve();
    float CurveScale = 1;

    static AnimationCurve DefaultCurve() { return {{{0, 0}, {0.25f, 2}, {0.5f, 0}, {0.75f, 2}, {1, 0}}}; }
    static void Bend(std::vector<TextRenderer::Glyph>& glyphs, const AnimationCurve& curve, float scale);

    void Created() override;
    void Destroyed() override;
};

}  // namespace game
