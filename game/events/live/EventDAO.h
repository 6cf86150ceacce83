#pragma once
#include <string>
#include <vector>

#include "game/core/database/GenericDao.h"

namespace game {

/// A live event as the server has described it. Its id is that of the row.
struct EventEntity : Entity {
    /// An `EventType`, or one that this version doesn't know.
    int Type = 0;
    /// Seconds since 1970 by the device's clock.
    int EndTime = 0;
    int MinLevel = 0, MaxLevel = 0;
    /// Whom it is for, in bits.
    int Filter = 0;
    /// A new one replaces what was known of the event.
    int Version = 0;
    /// 1: the player may take part.
    int Eligible = 0;
    /// JSON, read by the event's manager.
    std::string Data;
};

/// The events that the server has told of.
class EventDAO : public GenericDao<EventEntity> {
public:
    EventDAO();
    /// In the order of their ids.
    std::vector<EventEntity> FindAllEligibles() const;
    void UpdateEventEligibleStatus(int id, int eligible);
};

}  // namespace game
