#pragma once
#include "engine/scene/Object.h"
#include "game/Prelude.h"
#include "game/playscreen/animations/ShakeAnimation.h"

namespace game {

/// What the player sees of a booster: the tool that comes, strikes and goes. The board's hits are the manager's.
struct BoosterTools {
    static Object& Make(const char* sprite, Vec3 position);
    static void Burst(Vec3 position);
    /// Every panel of the level that shakes; those still shaking are read through the result.
    static void ShakeScreen(float duration, float min, float max, ShakeAnimation::Direction direction);
};

}  // namespace game
