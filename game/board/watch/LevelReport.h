#pragma once

namespace game {

/// Tells scripts and tests about the level and its board.
struct LevelReport {
    static void Register();
};

}  // namespace game
