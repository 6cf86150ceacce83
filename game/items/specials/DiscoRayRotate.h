#pragma once
#include "engine/core/Clock.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Turns its object.
class DiscoRayRotate : public Component {
public:
    float speed = 0;  ///< times five degrees a second

    void Update() override { GetObject().SetLocalRotation(GetObject().LocalRotation() + speed * 5 * Clock::Delta()); }
};

}  // namespace game
