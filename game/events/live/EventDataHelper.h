#pragma once
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/core/Service.h"
#include "game/events/live/EventDAO.h"

namespace game {

/// Keeps the server's live events, decides which are for this player, and hands those to `GeneralEventManager`.
class EventDataHelper : public Service<EventDataHelper> {
public:
    std::vector<EventEntity> GetAllEligibleEvents() const { return events.FindAllEligibles(); }
    /// All that there are now. Others are forgotten as soon as the player has nothing more to get from them.
    void UpdateEventsFromBackend(const std::vector<wire::EventData>& all);
    /// For this version, device and player. Asked once for each version of an event.
    static bool IsEligible(const wire::EventData& event);

    void UpdateEventEligibleStatus(int id, bool eligible) { events.UpdateEventEligibleStatus(id, eligible); }
    void RemoveEvent(int id) { events.DeleteEntity(id); }
    /// One that was set aside comes back.
    void CreateEventEntity(EventEntity event)
    {
        if (!events.FindByPrimaryKey(event.Id.value())) events.CreateEntity(event);
    }
    void Reset() { events.RemoveAll(); }

private:
    static bool IsThereAnyChange(const std::optional<EventEntity>& stored, const wire::EventData& event);
    void Store(const wire::EventData& event, bool isKnown);
    void RemoveOlderEvents(const std::vector<int>& stillThere);

    EventDAO events;
};

}  // namespace game
