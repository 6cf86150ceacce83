/*
 * Ties the fields of an event to the columns of its table and picks rows by their `eligible` mark,
 * which keeps a row stored while the game passes over it.
 */
#include "game/events/live/EventDAO.h"

namespace game {

EventDAO::EventDAO()
    : GenericDao("Events",
                 {{"type", "INTEGER", &EventEntity::Type},
                  {"endTime", "INTEGER", &EventEntity::EndTime},
                  {"minLevel", "INTEGER", &EventEntity::MinLevel},
                  {"maxLevel", "INTEGER", &EventEntity::MaxLevel},
                  {"filter", "INTEGER", &EventEntity::Filter},
                  {"version", "INTEGER", &EventEntity::Version},
                  {"eligible", "INTEGER", &EventEntity::Eligible},
                  {"data", "TEXT", &EventEntity::Data}},
                 "INTEGER NOT NULL PRIMARY KEY")
{
}

std::vector<EventEntity> EventDAO::FindAllEligibles() const
{
    return CreateEntitiesFromManyRows("select * from Events where eligible = 1 order by id asc");
}

// With 0 the row stays, and so does its version, by which `EventDataHelper` knows not to store the
// same event again.
void EventDAO::UpdateEventEligibleStatus(int id, int eligible)
{
    Database().ExecuteUpdate("update Events set eligible = ? where id = ?", {std::int64_t(eligible), std::int64_t(id)});
}

}  // namespace game
