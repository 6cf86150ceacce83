#pragma once

namespace game {

/// What a won level brought, and what the player had of it before.
struct LevelResult {
    int LevelNo = 0;
    bool IsClLevel = false;    ///< a stage of the champions league
    bool IsLevelTest = false;  ///< played from the developer's level loader: nothing is stored
    int Score = 0, Stars = 0;
    int FormerScore = 0, FormerStars = 0;  ///< 0 for a level never won before
    int StarsForChest = 0;                 ///< those that went into the star chest

    bool IsFirstWin() const { return FormerScore == 0 && !IsClLevel && !IsLevelTest; }
};

}  // namespace game
