/*
 * Draws a disc of coloured rings that darkens its surroundings and then opens from the middle.
 * Created builds the mesh once; afterwards the tweens of Gather and Open change only alpha and
 * slide, and Paint turns these into vertex colours.
 */
#include "game/items/combos/RadialBackdrop.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

constexpr int Corners = 40;
/// From the middle out, as parts of the height of the screen.
constexpr float Rings[] = {0, 0.06f, 0.12f, 0.2f, 0.3f, 0.45f, 0.7f, 1.2f};
constexpr int RingCount = std::size(Rings);
constexpr Color Night = Color::Rgb(0x140A3C), Glow = Color::Rgb(0xB45CFF);

}  // namespace

void RadialBackdrop::Created()
{
    for (int ring = 0; ring < RingCount; ++ring)
        for (int corner = 0; corner < Corners; ++corner) {
            float turn = float(corner) * 2 * std::numbers::pi_v<float> / Corners;
            vertices.push_back({Vec2{std::cos(turn), std::sin(turn)} * Rings[ring], {0.5f, 0.5f}, {}});
            if (ring == 0) continue;
            // Two triangles join each corner to the next, and the remainder closes the circle: on
            // ring 1, corner 39 uses vertices 39, 79, 40 and 0.
            int next = (corner + 1) % Corners, outer = ring * Corners, inner = outer - Corners;
            for (int index : {inner + corner, outer + corner, outer + next, inner + corner, outer + next, inner + next})
                indices.push_back((unsigned short)index);
        }
    Paint();
}

void RadialBackdrop::Gather(Vec3 center)
{
    GetObject().SetPosition(center);
    // Ring distances are parts of the screen's height, so this scale gives them their real size.
    GetObject().SetLocalScale(std::max(1.f, CameraHelper::Height));
    slide = 0.2f;
    Tween::Number(
        0, 0.75f, 0.35f, [self = Ref<RadialBackdrop>(this)](float value) { self->alpha = value, self->Paint(); }, this)
        .SetEase(Ease::Linear);
}

void RadialBackdrop::Open()
{
    Tween::Number(
        0.2f, -8, 1.7f, [self = Ref<RadialBackdrop>(this)](float value) { self->slide = value, self->Paint(); }, this)
        .SetEase(Ease::Linear);
}

void RadialBackdrop::Paint()
{
    // The light's edge: it runs over the whole screen while the last rings are hit.
    const float edge = slide > 0 ? 0.06f : 0.06f - slide / 5;
    for (size_t i = 0; i < vertices.size(); ++i) {
        // Relies on Created adding 40 vertices per ring in order; vertex 85 lies on ring 2.
        const float distance = Rings[i / Corners];
        const float dark = std::clamp((distance - edge) / 0.12f, 0.f, 1.f);
        // Before opening, the middle keeps a quarter of the alpha. At slide -8 the edge is 1.66,
        // beyond the last ring at 1.2, so everything is transparent.
        vertices[i].color = Lerp(Glow, Night, dark).WithAlpha(alpha * (slide > 0 ? 0.25f + 0.75f * dark : dark));
    }
}

}  // namespace game
