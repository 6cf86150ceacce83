#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/levelfile/tiles/ItemType.h"

namespace game {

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

/// What the player did in the coin shop.
enum class CoinShopVisit { BoughtNothing, BoughtCoins, BoughtBundle };

/// What a level asks of the live events, the publisher's services and the map, where exactly one of them answers. They
/// set the functions once, before the game starts; until then a level plays as it does for a player who is offline and
/// in no event. Who only wants to hear of levels is an `ILevelListener`.
struct LevelLinks {
    /// The picture behind the board.
    static inline Slot<std::string(int level)> BackgroundOf = [](int) { return "NewMapAssets/NewMapGame001"; };

    /// Adds what moves in front of that picture.
    static inline Slot<void(Object& sky, int level)> EnlivenBackground = [](Object&, int) {};

    // Champions league.
    /// Until he has his prize.
    static inline Slot<bool()> IsInChampionsLeague = [] { return false; };
    /// He still has time to play its stages.
    static inline Slot<bool()> IsLeagueOn = [] { return false; };
    static inline Slot<int()> ChampionsLeagueMoves = [] { return 0; };

    // Crown rush.
    /// Specials that come for free with every start.
    static inline Slot<std::vector<ItemType>()> EventSpecials = [] { return std::vector<ItemType>(); };
    /// How far the player has come in it, 0 to 3: what a lost level takes away.
    static inline Slot<int()> CrownStage = [] { return 0; };

    /// Moves that the publisher's settings take off levels 11 to 190.
    static inline Slot<int()> MovesTakenOff = [] { return 0; };

    static inline Slot<void(const CoinNeed&, std::function<void(CoinShopVisit)> closed)> OpenCoinShop =
        [](const CoinNeed&, auto closed) { closed(CoinShopVisit::BoughtNothing); };

    /// Coins were to be spent, in a level or on the map.
    static inline PerStart<engine::Signal<Spending>> CoinsSpent;
};

}  // namespace game
