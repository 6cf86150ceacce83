#pragma once
#include <functional>
#include <string>

#include "engine/core/Signal.h"

namespace game {

struct LifeHackData;

/// What follows elsewhere from a change of the player's state. Features that keep something of the player's are an
/// `IPlayerListener`.
struct PlayerLink {
    /// Coins were spent: the social network counts them.
    static inline engine::Signal<int> coinsSpent;
    /// Tells the push notifications something about the player (`Constants::PushLevelTag`...), and its value.
    static inline engine::Signal<std::string, std::string> setPushTag;
    /// Whether the backend's state was restored.
    static inline engine::Signal<const LifeHackData&, bool> sendLifeHackEvent;
    /// Leaderboards, their open pages and the team chest show the name.
    static inline engine::Signal<> nickNameChanged;
    static inline engine::Signal<bool> musicSwitched, fxSwitched;

    // One answers; until somebody sets them nothing is sent, and nobody is in a league.
    /// Sends the inventory; `replied` is called after success and after failure.
    static inline std::function<void(std::function<void()> replied)> sendInventory = [](auto replied) { replied(); };
    /// The stage of the champions league, 0 when the player is not in it.
    static inline std::function<int()> championsLeagueStage = [] { return 0; };
};

}  // namespace game
