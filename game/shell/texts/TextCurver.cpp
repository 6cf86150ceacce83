/*
 * Lifts and turns the letters of a line along a curve. Created gives the text a function that
 * reads the curve and scale of the component at each call, and Destroyed removes it. Bend keeps no
 * state, so TM_WaveScale uses it too.
 */
#include "game/shell/texts/TextCurver.h"

#include <algorithm>

#include "engine/scene/Object.h"

namespace game {

void TextCurver::Bend(std::vector<TextRenderer::Glyph>& glyphs, const AnimationCurve& curve, float scale)
{
    float left = INFINITY, right = -INFINITY;
    for (auto& glyph : glyphs) {
        if (!glyph.visible) continue;
        left = std::min(left, glyph.corners[0].x);
        right = std::max(right, glyph.corners[1].x);
    }
    float width = right - left;
    // Without a visible letter the width is minus infinity, so this also covers empty text and
    // keeps the division below from a width of 0.
    if (!(width > 0)) return;
    for (auto& glyph : glyphs) {
        if (!glyph.visible) continue;
        constexpr float Step = 0.0001f;
        Vec2 foot = (glyph.corners[0] + glyph.corners[1]) / 2;
        float place = (foot.x - left) / width, height = curve.Evaluate(place) * scale;
        // The direction of the curve comes from a second point a tiny step further on, with the
        // step scaled to units by the width.
        Vec2 along = Vec2{Step * width, curve.Evaluate(place + Step) * scale - height}.Normalized();
        for (Vec2& corner : glyph.corners) {
            Vec2 arm = corner - foot;
            // Turns the corner around the middle of the letter's lower edge. On the default curve,
            // a letter at 0.25 rises by 2 units and stays almost upright.
            corner = foot + Vec2{0, height} + along * arm.x + Vec2{-along.y, along.x} * arm.y;
        }
    }
}

void TextCurver::Created()
{
    if (auto* text = GetObject().Get<TextRenderer>())
        text->shape = [self = Ref(this)](auto& glyphs) {
            if (self) Bend(glyphs, self->VertexCurve, self->CurveScale);
        };
}

void TextCurver::Destroyed()
{
    if (auto* text = GetObject().Get<TextRenderer>()) text->shape = {};
}

}  // namespace game
