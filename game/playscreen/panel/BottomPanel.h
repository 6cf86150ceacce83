#pragma once
#include "engine/scene/Template.h"
#include "game/Prelude.h"

namespace game {

/// The bar below the board: the settings with their column, and the boosters.
struct BottomPanel {
    static const Template& Prefab();
    /// The back key: closes the settings, then disarms the booster or asks whether to quit. True: nothing is left to
    /// do.
    static bool GoBack();
};

}  // namespace game
