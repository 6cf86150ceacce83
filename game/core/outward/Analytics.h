#pragma once
#include <functional>
#include <optional>
#include <string>

namespace game {

struct AnalyticsEvent {
    std::string name;
    std::optional<int> number1, number2;
    /// Empty when the event has none.
    std::string text1, text2, text3;
};

/// Where the core hands its analytics events to. The publisher's folder sets the calls; without it they go nowhere.
class Analytics {
public:
    static void Send(const AnalyticsEvent& event)
    {
        if (send) send(event);
    }

    static inline std::function<void(const AnalyticsEvent&)> send;
    /// Sends what is queued and ends the queue: the program quits.
    static inline std::function<void()> stop;
};

}  // namespace game
