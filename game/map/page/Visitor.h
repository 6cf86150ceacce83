#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Someone who came to see a land: breathes, hops now and then, looks around and at what one taps.
class Visitor : public Component {
public:
    /// `firstHop` in seconds.
    static Visitor& Add(Object& ground, Vec2 feet, float firstHop);

    /// "rudno", "tazlo" or "pemko".
    void Become(const std::string& name);
    void StandAt(float height);

    void Update() override;

private:
    Ref<SpriteRenderer> body, gaze;
    Vec2 looksAt;           // from the middle of the eyes, at most 1 long
    float secondsLeft = 0;  // until it looks somewhere else
    std::size_t glance = 0;
};

}  // namespace game
