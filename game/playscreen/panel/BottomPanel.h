#pragma once
#include "engine/scene/Template.h"
#include "game/Prelude.h"

namespace game {

/// The bar below the board: the settings with their column, and the boosters.
struct BottomPanel {
    static const Template& Prefab();
    /// The back key closes the settings or disarms the booster. True when that was all it should do.
    static bool GoBack();
};

}  // namespace game
