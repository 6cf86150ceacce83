#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Sweeps a shine over a star, again and again, each star a little after the one before.
class StarSlider : public Component {
public:
    explicit StarSlider(int order) : order(order) {}
    void Created() override;
    void Update() override;

private:
    int order;
    double start = 0, waitUntil = 0;
    float place = 0;
    Ref<SpriteRenderer> star;
};

}  // namespace game
