#pragma once
#include <algorithm>
#include <vector>

#include "game/core/player/InventoryItemType.h"

namespace game {

/// What a won level brought, and what the player had before.
struct LevelResult {
    int LevelNo = 0;
    bool IsClLevel = false;    ///< a stage of the champions league
    bool IsLevelTest = false;  ///< played from the developer's level loader: nothing is stored
    int Score = 0, Stars = 0;
    int FormerScore = 0, FormerStars = 0;  ///< of this level; 0 when it was never won
    int FormerHighest = 0;                 ///< the highest level won
    int StarsForChest = 0;                 ///< those that went into the star chest
    std::vector<InventoryItemType> Gifts;  ///< boosters that are now unlocked, with the first ones

    bool IsFirstWin() const { return FormerScore == 0 && !IsClLevel && !IsLevelTest; }
    /// That the player didn't have before: what chests count. In the league each stage is a new one.
    int NewStars() const { return IsClLevel ? Stars : std::max(0, Stars - FormerStars); }
    /// The next level is open now.
    bool MovesOn() const { return LevelNo > FormerHighest && !IsClLevel && !IsLevelTest; }
};

}  // namespace game
