#pragma once
#include <initializer_list>
#include <vector>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// What live events and rewards want the player to be reminded of while he is away. Each brings its own.
struct Reminders {
    struct Notice {
        /// The device's number for it. Notices are planned in this order.
        int id;
        int delay;  // seconds from now
        /// Its words; its title's term ends with "Title".
        const char* term;
        const char* log;
        /// In the quiet hours it is left out, otherwise it comes in the morning.
        bool cannotWait = false;
    };
    std::vector<Notice> notices;

    /// At most one of these two, with the lives in the inbox, is told in a day.
    bool levelChestReady = false, starChestReady = false;

    struct BeforeEnd {
        int id, seconds;
        const char *term, *log;
    };
    /// For something that ends in `secondsLeft`. "One hour left" can't wait until the morning.
    void Add(int secondsLeft, std::initializer_list<BeforeEnd> all)
    {
        if (secondsLeft <= 0) return;
        for (const BeforeEnd& it : all)
            notices.push_back({it.id, secondsLeft + 5 - it.seconds, it.term, it.log, it.seconds == 3600});
    }

    /// Each event and each reward adds what it knows.
    static inline PerStart<engine::Signal<Reminders&>> asked;
    static Reminders Now()
    {
        Reminders reminders;
        asked(reminders);
        return reminders;
    }
};

}  // namespace game
