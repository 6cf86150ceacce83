#pragma once
#include <map>
#include <string>

#include "game/core/Inspection.h"

namespace game {

/// What the player has, for scripts, analytics and support.
struct PlayerReport {
    int highestLevel = 0, coins = 0, lives = 0, unlimitedSeconds = 0;
    /// Amounts by the booster's name, such as "hammer".
    std::map<std::string, int> boosters;

    static PlayerReport Now();
    Inspection::Json AsJson() const;
    /// Lets scripts ask for it as "player".
    static void Register();
};

}  // namespace game
