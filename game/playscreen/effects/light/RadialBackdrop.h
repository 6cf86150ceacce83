#pragma once
#include "engine/drawing/MeshRenderer.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// Darkens the whole screen around a point, and lets the light out of it again in a growing ring.
class RadialBackdrop : public MeshRenderer {
public:
    /// In front of the board's pieces, behind those that are lifted into the light.
    static constexpr int Order = 1600, LitOrder = 1610;

    /// A hidden one.
    static RadialBackdrop& Add(Object& parent);
    /// `darkness` is how much of the light goes, up to 1.
    void Gather(Vec3 center, float darkness);
    void Open(float seconds);

    void Created() override;

private:
    void Paint();
    void Animate(float from, float to, float seconds, float RadialBackdrop::* value);

    float alpha = 0;
    float edge = 0;  // of the light, in heights of the screen
};

}  // namespace game
