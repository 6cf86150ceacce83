/*
 * Animate hooks Shape into the text and runs a tween that only counts seconds in elapsed. Shape
 * works out every letter's size from that one number, after bending the line, and Destroyed
 * unhooks it.
 */
#include "game/shell/texts/TM_WaveScale.h"

#include <algorithm>

#include "engine/scene/Object.h"

namespace game {

void TM_WaveScale::SetParameters(float growth, float next, float easeOverShoot)
{
    duration = growth;
    delay = next;
    overshoot = easeOverShoot;
}

void TM_WaveScale::Animate()
{
    auto* text = GetObject().Get<TextRenderer>();
    if (!text) return;
    text->shape = [self = Ref(this)](auto& glyphs) {
        if (self) self->Shape(glyphs);
    };
    elapsed = 0;
    wave.Kill();
    // Ten letters at the default timing take 0.6 seconds; the last one starts at 0.27 and is full
    // at 0.57.
    float total = duration + delay * float(text->Glyphs().size());
    wave = Tween::Number(0, total, total, [self = Ref(this)](float seconds) { self->elapsed = seconds; }, this);
    // Linear, so that elapsed stays real seconds; the overshoot is applied to each letter in
    // Shape.
    wave.SetEase(Ease::Linear).SetUnscaled();
}

void TM_WaveScale::Shape(std::vector<TextRenderer::Glyph>& glyphs) const
{
    TextCurver::Bend(glyphs, VertexCurve2, CurveScale);
    for (std::size_t i = 0; i < glyphs.size(); ++i) {
        // With the default timing, letter 3 at 0.15 seconds is at (0.15 - 0.09) / 0.3 = 0.2.
        // Letters whose turn hasn't come are held at 0 and have no size.
        float part = std::clamp((elapsed - delay * float(i)) / duration, 0.f, 1.f);
        if (part == 1) continue;
        float size = Evaluate(Ease::OutBack, part, overshoot);
        auto& corners = glyphs[i].corners;
        // Taken after the bend, so a letter grows around its place on the curve.
        Vec2 middle = (corners[0] + corners[1] + corners[2] + corners[3]) / 4;
        for (Vec2& corner : corners)
            corner = middle + (corner - middle) * size;
    }
}

void TM_WaveScale::Destroyed()
{
    if (auto* text = GetObject().Get<TextRenderer>()) text->shape = {};
}

}  // namespace game
