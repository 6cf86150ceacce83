#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// Something that the player or his device did. Who he is, and how far he has come, is added to it.
struct AnalyticsEvent {
    std::string name;
    std::optional<int> value;
    /// Empty when the event has none.
    std::string text1, text2;
};

/// What the game reports for statistics. The publisher's folder listens; without it the events go nowhere.
class Analytics {
public:
    static void Send(const AnalyticsEvent& event) { sent(event); }

    static inline PerStart<engine::Signal<AnalyticsEvent>> sent;
    /// Sends what is queued and ends the queue: the program quits.
    static inline Slot<void()> stop;
};

}  // namespace game
