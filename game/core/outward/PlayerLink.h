#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

struct LifeHackData;

/// Where the player is in the champions league.
struct LeaguePlace {
    /// From 1; 0 for who isn't in it.
    int Stage = 0;
    /// That is played there.
    int Level = 0;
    int LeagueId = 0;
};

/// What follows elsewhere from a change of the player's state. Features that keep something of the player's are an
/// `IPlayerListener`.
struct PlayerLink {
    /// Coins were spent: the social network counts them.
    static inline PerStart<engine::Signal<int>> coinsSpent;
    /// Tells the push notifications something about the player (`Constants::PushLevelTag`...), and its value.
    static inline PerStart<engine::Signal<std::string, std::string>> setPushTag;
    /// Whether the backend's state was restored.
    static inline PerStart<engine::Signal<const LifeHackData&, bool>> sendLifeHackEvent;
    /// Leaderboards, their open pages and the team chest show the name.
    static inline PerStart<engine::Signal<>> nickNameChanged;
    /// The player is in another team or in none, or his own has another name or size. Tells the id of the one before;
    /// 0: none.
    static inline PerStart<engine::Signal<std::int64_t>> teamChanged;
    /// It is known which account plays here. Whether it is another one than before.
    static inline PerStart<engine::Signal<bool>> userChanged;
    static inline PerStart<engine::Signal<bool>> musicSwitched, fxSwitched;

    // One answers; until somebody sets them nothing is sent, and nobody is in a league.
    /// Sends the inventory; `replied` is called after success and after failure.
    static inline Slot<void(std::function<void()> replied)> sendInventory = [](auto replied) { replied(); };
    static inline Slot<LeaguePlace()> championsLeague = [] { return LeaguePlace(); };
};

}  // namespace game
