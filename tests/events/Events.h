#pragma once
#include "game/core/player/LevelHelper.h"
#include "game/events/RegisterEvents.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/publisher/analytics/EventSender.h"
#include "tests/Player.h"

namespace tests {

/// A player and the events that the server tells of.
struct Events : Player {
    using EventType = game::EventType;
    static constexpr int Hour = 3600, Day = 24 * Hour;

    Events()
    {
        StartWith([] {
            game::RegisterEvents();
            game::EventSender::Consume = [](const game::EventData& event) { told.push_back(event); };
        });
        Reported();  // what another test has left in the queue
        WinUpTo(30);
    }
    ~Events() { game::EventSender::Dispose(); }  // its thread would go on telling

    static void WinUpTo(int level) { game::LevelHelper::Instance().SaveOrUpdateLevel(level, 1000, 3); }

    static game::wire::EventData Event(EventType type, int id, int duration = Day, const std::string& data = "")
    {
        game::wire::EventData event;
        event.set_id(id);
        event.set_type(int(type));
        event.set_duration(duration);
        event.set_filter(15);
        event.set_data(data);
        return event;
    }
    static void Tell(const std::vector<game::wire::EventData>& events)
    {
        game::GeneralEventManager::Instance().UpdateEventsFromBackend(events);
    }
    /// What analytics were told since the last start or call.
    static std::vector<game::EventData> Reported()
    {
        game::EventSender::Start();
        game::EventSender::Dispose();
        return std::exchange(told, {});
    }

    /// The program ends, however it does, and starts again.
    static void StartAgain()
    {
        Restart();
        game::GeneralEventManager::Instance().Init();
    }

private:
    static inline std::vector<game::EventData> told;
};

}  // namespace tests
