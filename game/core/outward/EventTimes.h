#pragma once
#include <functional>
#include <limits>
#include <optional>

namespace game {

/// What the live events and rewards say to those who plan notifications. The events' folder sets `read`; without it no
/// event runs and no chest is ready.
struct EventTimes {
    struct Event {
        int secondsLeft = 0;
        /// The player takes part; for the team chest: it is open.
        bool joined = false;
    };
    /// Nothing while there is no such event.
    std::optional<Event> teamChest, starTournament, teamTournament;
    /// Only for a player in the league.
    std::optional<int> championsLeagueSecondsLeft;
    bool dailyBonusAvailable = false;
    bool levelChestReady = false;
    /// Stars that open the star chest.
    int starChestStars = std::numeric_limits<int>::max();

    static inline std::function<EventTimes()> read;
    static EventTimes Now() { return read ? read() : EventTimes{}; }
};

}  // namespace game
