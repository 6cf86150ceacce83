#pragma once
#include "engine/drawing/MeshRenderer.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// Darkens the whole screen around a point, and lets the light out of it again in a growing ring.
class RadialBackdrop : public MeshRenderer {
public:
    void Gather(Vec3 center);
    void Open();

    void Created() override;

private:
    void Paint();

    float alpha = 0, slide = 0.2f;
};

}  // namespace game
