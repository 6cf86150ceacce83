#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// The crowns that the player has won in a row, as up to three crowns.
class CrownDisplay : public Component {
public:
    Ref<SpriteRenderer> Shadow;
    std::array<Ref<SpriteRenderer>, 3> Crowns;

    void PrepareCrown(int stage);

    /// 0 while no crown rush runs.
    static int GetCrownStage();
    /// Before the last level.
    static int GetPreviousCrownStage();
};

}  // namespace game
