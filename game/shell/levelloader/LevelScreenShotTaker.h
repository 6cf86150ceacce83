#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Stays through the scenes while levels are photographed one after the other. The photographs themselves are taken by
/// scripts.
class LevelScreenShotTaker : public Component {
public:
    int CurrentLevel = 1;
};

}  // namespace game
