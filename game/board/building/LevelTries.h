#pragma once

namespace game {

/// Counts how often the current level has been tried, for the test that gives extra moves to those who are stuck.
struct LevelTries {
    static bool IsInLevelMoveAB();
    static void IncreaseLevelTryCount();
    static void ResetLevelTryCount();
    /// Extra moves for the current level.
    static int LevelMoveABCount();
};

}  // namespace game
