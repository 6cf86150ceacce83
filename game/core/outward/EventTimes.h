#pragma once
#include <limits>
#include <optional>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// What the live events and rewards say to those who plan notifications.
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

    /// Each event and each reward fills in what it knows.
    static inline PerStart<engine::Signal<EventTimes&>> asked;
    static EventTimes Now()
    {
        EventTimes times;
        asked(times);
        return times;
    }
};

}  // namespace game
