/*
 * Keeps an event as JSON under a property key while its row is away, and turns it back into a row.
 * Both halves must agree on the field names: `Read` gives up the whole event if one is missing.
 */
#include "game/events/live/EventStash.h"

#include <nlohmann/json.hpp>

#include "game/core/database/Transaction.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/events/live/EventDataHelper.h"
#include "game/events/live/GeneralEventManager.h"

namespace game {

namespace {

using Json = nlohmann::json;

std::optional<EventEntity> Read(const std::string& text)
{
    try {
        Json json = Json::parse(text);
        return EventEntity{{json.at("Id").get<int>()}, json.at("Type"),     json.at("EndTime"),
                           json.at("MinLevel"),        json.at("MaxLevel"), json.at("Filter"),
                           json.at("Version"),         json.at("Eligible"), json.at("Data")};
    } catch (const std::exception& error) {
        LogManager::Warning(LogTags::Events, "An event can't be brought back: {0}", error);
        return {};
    }
}

}  // namespace

void EventStash::SetAside(const EventEntity& event, const std::string& key)
{
    Json json{{"Id", event.Id.value_or(0)}, {"Type", event.Type},         {"EndTime", event.EndTime},
              {"MinLevel", event.MinLevel}, {"MaxLevel", event.MaxLevel}, {"Filter", event.Filter},
              {"Version", event.Version},   {"Eligible", event.Eligible}, {"Data", event.Data}};
    // Text that isn't valid UTF-8 would make `dump` throw; with `replace` the bad bytes become a
    // replacement character.
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key,
                                                             json.dump(-1, ' ', false, Json::error_handler_t::replace));
}

void EventStash::BringBack(const std::string& key)
{
    std::optional<std::string> text = SimpleDbPropertyDao::Instance().Find(key);
    if (!text) return;
    const std::optional<EventEntity> event = Read(*text);
    // Both changes go in one transaction, so that the event is neither lost nor kept twice. A text
    // that can't be read is deleted as well and not tried again.
    Transaction moving;
    SimpleDbPropertyDao::Instance().DeleteByKey(key);
    if (event) EventDataHelper::Instance().CreateEventEntity(*event);
    moving.Commit();
    // Goes by the stored rows, so it must come after the row is created.
    if (event) GeneralEventManager::Instance().ProcessEligibleEvents(EventType(event->Type));
}

}  // namespace game
