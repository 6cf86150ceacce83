#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Signal.h"
#include "game/backend/calls/Reply.h"
#include "game/core/Service.h"
#include "game/core/outward/PlayerListener.h"
#include "game/core/stores/Stored.h"
#include "game/events/live/AbstractEventManager.h"

namespace game {

/// The live events that run for this player. `LiveEvent` gives them out.
class GeneralEventManager : public Service<GeneralEventManager>, public IPlayerListener {
public:
    struct Kind {
        std::unique_ptr<AbstractEventManager> (*Make)();
        /// Taken up whatever level the player has reached: the event looks at that by itself.
        bool IsForAllLevels = false;
    };
    /// Events of the type `Manager::Type` are run by that class. Each event says so before the game starts.
    template <class Manager>
    static void Add(bool isForAllLevels = false)
    {
        Add(Manager::Type,
            {[]() -> std::unique_ptr<AbstractEventManager> { return std::make_unique<Manager>(); }, isForAllLevels});
    }
    static bool IsForAllLevels(int type);

    /// Null while there is none. One that is over stays as long as the player has something to get from it.
    AbstractEventManager* Running(EventType type);

    /// What the map shows of the events is no longer true.
    Signal<> Changed;

    /// At the start of the program: takes up the events that are stored.
    void Init();
    void ProcessData(const EventEntity& event);
    void ProcessEligibleEvents(EventType type);
    /// All that there are now.
    void UpdateEventsFromBackend(const std::vector<wire::EventData>& all);

    // They do nothing when another event of that type runs; 0 stands for any.
    void ResetEvent(EventType type, int eventId);
    void ResetAndRemoveEvent(EventType type, int eventId);
    /// False when the player has something to get from it.
    bool TryResetEvent(EventType type, int eventId);

    /// Ends the events when the clock stands two minutes or more before the time at which the first of them began.
    void CheckDuration();
    void PlayerReset() override;

private:
    static void Add(EventType type, Kind kind);
    AbstractEventManager* Find(EventType type, int eventId);

    /// Seconds from the moment at which the first event was taken up to the last one that 32 bits can tell.
    static inline StoredOnce<> clockMark{"KeyEventDuration"};
    std::map<EventType, std::unique_ptr<AbstractEventManager>> managers;
};

/// The event of that class that runs for the player, null while there is none: `LiveEvent<CrownRushEventManager>()`.
/// Whoever needs it asks each time: it may be over the next moment.
template <class Manager>
Manager* LiveEvent()
{
    return static_cast<Manager*>(GeneralEventManager::Instance().Running(Manager::Type));
}

}  // namespace game
