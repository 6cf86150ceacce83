#pragma once
#include <functional>
#include <string>

namespace game {

struct LifeHackData;

/// What follows elsewhere from a change of the player's state. The folders above set the calls; without them nothing
/// more happens.
class PlayerLink {
public:
    /// Sends the inventory; `replied` is called after success and after failure.
    static inline std::function<void(std::function<void()> replied)> sendInventory = [](auto replied) { replied(); };

    /// Coins were spent: the social network counts them.
    static inline std::function<void(int amount)> coinsSpent = [](int) {};
    /// Tells the push notifications something about the player (`Constants::PushLevelTag`...).
    static inline std::function<void(const std::string& tag, const std::string& value)> setPushTag = [](auto&, auto&) {
    };
    static inline std::function<void(const LifeHackData&, bool restored)> sendLifeHackEvent = [](auto&, bool) {};
    /// Leaderboards, their open pages and the team chest show the name.
    static inline std::function<void()> nickNameChanged = [] {};
    /// The stage of the champions league, 0 when the player is not in it.
    static inline std::function<int()> championsLeagueStage = [] { return 0; };
    static inline std::function<void(bool on)> musicSwitched = [](bool) {};
    static inline std::function<void(bool on)> fxSwitched = [](bool) {};

    // A reset of the player, in the order of the calls.
    static inline std::function<void()> resetFriendScores = [] {};
    static inline std::function<void()> resetFriends = [] {};
    static inline std::function<void()> resetChests = [] {};
    static inline std::function<void()> resetLevelBuilder = [] {};
    static inline std::function<void()> resetChampionsLeague = [] {};
    static inline std::function<void()> resetEvents = [] {};
    static inline std::function<void()> resetDailyBonus = [] {};
    static inline std::function<void()> forgetAnalyticsUser = [] {};
    /// Only a full wipe.
    static inline std::function<void()> clearAnalytics = [] {};
};

}  // namespace game
