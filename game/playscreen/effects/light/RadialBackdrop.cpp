/*
 * Draws a dark disc over the screen whose clear middle can grow until nothing dark is left.
 * Created builds a mesh of concentric rings once; afterwards Paint changes just the vertex
 * colours, from `alpha` and `edge`. Gather places the disc and fades `alpha` in, Open drives
 * `edge` outwards, and both go through Animate, which repaints at each new value. Open has an
 * effect only after a Gather that enabled the renderer.
 */
#include "game/playscreen/effects/light/RadialBackdrop.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

constexpr int Corners = 40;
/// From the middle out, in heights of the screen.
constexpr float Rings[] = {0, 0.06f, 0.12f, 0.2f, 0.3f, 0.45f, 0.7f, 1.2f};
// LastEdge lies beyond the outermost ring at 1.2, so the disc is fully clear when the edge arrives
// there.
constexpr float FirstEdge = 0.05f, LastEdge = 1.3f, Softness = 0.14f;
constexpr Color Night = Color::Rgb(0x140A3C);

}  // namespace

RadialBackdrop& RadialBackdrop::Add(Object& parent)
{
    auto& backdrop = Object::Create("Backdrop", &parent).Add<RadialBackdrop>();
    backdrop.SetOrder(Layer::Mechanics, Order);
    backdrop.SetEnabled(false);
    return backdrop;
}

void RadialBackdrop::Created()
{
    // The first ring has radius 0, yet gets all 40 corners: Paint can then find a vertex's ring as
    // index / Corners.
    for (float ring : Rings)
        for (int corner = 0; corner < Corners; ++corner) {
            float turn = float(corner) * 2 * std::numbers::pi_v<float> / Corners;
            vertices.push_back({Vec2{std::cos(turn), std::sin(turn)} * ring, {0.5f, 0.5f}, {}});
        }
    // Starts at the second ring and joins it to the one inside. Two triangles fill each gap, and
    // the last corner connects back to corner 0.
    for (int outer = Corners; outer < int(vertices.size()); outer += Corners)
        for (int corner = 0; corner < Corners; ++corner) {
            int next = (corner + 1) % Corners, inner = outer - Corners;
            for (int index : {inner + corner, outer + corner, outer + next, inner + corner, outer + next, inner + next})
                indices.push_back((unsigned short)index);
        }
}

void RadialBackdrop::Animate(float from, float to, float seconds, float RadialBackdrop::* value)
{
    Tween::Number(
        from, to, seconds,
        [self = Ref<RadialBackdrop>(this), value](float now) {
            (*self).*value = now;
            self->Paint();
        },
        this)
        .SetEase(Ease::Linear);
}

void RadialBackdrop::Gather(Vec3 center, float darkness)
{
    // The renderer stays disabled here, which makes a later Open do nothing as well.
    if (!ParticlePool::ShowsEffects) return;
    GetObject().SetPosition(center);
    // Ring radii are in screen heights, so the scale turns them into units.
    GetObject().SetLocalScale(std::max<float>(1, CameraHelper::Height));
    edge = FirstEdge;
    alpha = 0;
    Paint();
    SetEnabled(true);
    Animate(0, darkness, 0.35f, &RadialBackdrop::alpha);
}

void RadialBackdrop::Open(float seconds)
{
    if (IsEnabled()) Animate(FirstEdge, LastEdge, seconds, &RadialBackdrop::edge);
}

void RadialBackdrop::Paint()
{
    for (size_t i = 0; i < vertices.size(); ++i) {
        // With the edge at 0.05, the ring at 0.12 gets half the darkness and those from 0.2 on get
        // all of it.
        const float dark = std::clamp((Rings[i / Corners] - edge) / Softness, 0.f, 1.f);
        vertices[i].color = Night.WithAlpha(alpha * dark);
    }
    if (edge >= LastEdge) SetEnabled(false);
}

}  // namespace game
