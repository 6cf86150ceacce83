#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/levelfile/ItemType.h"

namespace game {

class Level;
struct LevelEndRecord;

/// Coins that were to be spent, and whether there were enough.
struct Spending {
    std::string What;  ///< "EGO-1", "Hammer"...
    int CoinsBefore = 0, Cost = 0;
    bool Success = false;
};

/// Why the coin shop opens: what the coins are for, and how many are missing.
struct CoinNeed {
    std::string Reason;
    int Missing = 0;
};

/// What a level asks of the live events, the publisher's services and the map. They set the functions once, before the
/// game starts; until then a level plays as it does for a player who is offline and in no event.
struct LevelLinks {
    /// The picture behind the board.
    static inline std::function<std::string(int level)> BackgroundOf = [](int) { return "NewMapAssets/NewMapGame001"; };

    // Champions league.
    static inline std::function<bool()> IsInChampionsLeague = [] { return false; };
    static inline std::function<int()> ChampionsLeagueMoves = [] { return 0; };
    static inline std::function<void(int stars)> ChampionsLeagueStageWon = [](int) {};

    // Crown rush: specials that come for free with every start.
    static inline std::function<std::vector<ItemType>()> EventSpecials = [] { return std::vector<ItemType>(); };
    static inline std::function<void()> EventLevelStarted = [] {};
    /// How far the player has come in it, 0 to 3: what a lost level takes away.
    static inline std::function<int()> CrownStage = [] { return 0; };

    // What all events hear of a level.
    static inline std::function<void(int stars)> EventLevelWon = [](int) {};
    static inline std::function<void()> EventLevelLost = [] {};
    /// Stars were added to the star chest: the map shows how they get there.
    static inline std::function<void(int stars)> StarsCollected = [](int) {};

    /// Moves that the publisher's settings take off levels 11 to 190.
    static inline std::function<int()> MovesTakenOff = [] { return 0; };
    static inline std::function<void(const Level&)> LevelStarted = [](const Level&) {};
    static inline std::function<void(const LevelEndRecord&)> LevelEnded = [](const LevelEndRecord&) {};
    /// The results of a won level are stored: the backend may hear of them.
    static inline std::function<void()> SendLevelWinCommands = [] {};
    static inline std::function<void(const std::string& booster)> BoosterUsed = [](const std::string&) {};
    /// A level was won for the first time.
    static inline std::function<void(int levelNo)> FirstWin = [](int) {};
    /// Every win of a level, after `TrackOnce` for every tenth.
    static inline std::function<void(int levelNo)> LevelPassed = [](int) {};
    /// Counts a milestone, once for each player.
    static inline std::function<void(const std::string& name)> TrackOnce = [](const std::string&) {};
    static inline std::function<void(const Spending&)> CoinsSpent = [](const Spending&) {};

    /// Opens the coin shop; `closed` is told whether something was bought. Without one a dialog says that it is closed.
    static inline std::function<void(const CoinNeed&, std::function<void(bool bought)> closed)> OpenCoinShop;
};

}  // namespace game
