#pragma once
#include <map>
#include <string>

namespace game {

/// What the player has, for scripts, analytics and support.
struct PlayerReport {
    int highestLevel = 0, coins = 0, lives = 0, unlimitedSeconds = 0;
    /// Amounts by the booster's name, such as "hammer".
    std::map<std::string, int> boosters;

    static PlayerReport Now();
    std::string AsJson() const;
};

}  // namespace game
