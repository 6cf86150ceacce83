#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/levelfile/ItemType.h"

namespace game {

class Level;
struct LevelEndRecord;

/// What a level asks of the live events, the publisher's services and the map. They set the functions once, before the
/// game starts; until then a level plays as it does for a player who is offline and in no event.
struct LevelLinks {
    // Champions league.
    static inline std::function<bool()> IsInChampionsLeague = [] { return false; };
    static inline std::function<int()> ChampionsLeagueMoves = [] { return 0; };

    // Crown rush: specials that come for free with every start.
    static inline std::function<std::vector<ItemType>()> EventSpecials = [] { return std::vector<ItemType>(); };
    static inline std::function<void()> EventLevelStarted = [] {};

    /// Moves that the publisher's settings take off levels 11 to 190.
    static inline std::function<int()> MovesTakenOff = [] { return 0; };
    static inline std::function<void(const Level&)> LevelStarted = [](const Level&) {};
    static inline std::function<void(const LevelEndRecord&)> LevelEnded = [](const LevelEndRecord&) {};
    /// The results of a won level are stored: the backend may hear of them.
    static inline std::function<void()> SendLevelWinCommands = [] {};
    static inline std::function<void(const std::string& booster)> BoosterUsed = [](const std::string&) {};
};

}  // namespace game
