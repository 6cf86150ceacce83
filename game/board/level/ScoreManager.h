#pragma once
#include "engine/core/Vector.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

/// The score of the level in play, for whoever has no level at hand.
struct ScoreManager {
    static void RaiseScore(int score, engine::Vec3 position = {}, MatchType color = MatchType::None);
    /// Adds also when the level was cancelled.
    static void RaiseSudden(int score);
    /// -1 outside a level.
    static int Score();
};

}  // namespace game
