/*
 * Keeps at most one running manager for each event type. `ProcessData` makes it from the
 * registered kind when a first event of the type arrives, and hands it later ones too.
 * `ResetEvent` drops a manager without asking it, while with `TryResetEvent` it can refuse.
 * Dropping destroys it, so a pointer from `Running` mustn't be kept.
 */
#include "game/events/live/GeneralEventManager.h"

#include <limits>

#include "game/core/PerStart.h"
#include "game/core/logging/LogManager.h"
#include "game/events/live/EventDataHelper.h"

namespace game {

namespace {

/// By the type's number.
PerStart<std::map<int, GeneralEventManager::Kind>> kinds;

// Falls as the clock runs, so a greater mark than the stored one means that the clock was set
// back.
int ClockMarkNow()
{
    return int(std::numeric_limits<int>::max() - DeviceTime());
}

}  // namespace

void GeneralEventManager::Add(EventType type, Kind kind)
{
    kinds[int(type)] = kind;
}

bool GeneralEventManager::IsForAllLevels(int type)
{
    auto kind = kinds.find(type);
    return kind != kinds.end() && kind->second.IsForAllLevels;
}

AbstractEventManager* GeneralEventManager::Running(EventType type)
{
    AbstractEventManager* manager = Find(type, 0);
    if (!manager || !manager->IsForPlayer()) return nullptr;
    // Asking can itself end the event: once its time is up, the manager is reset and destroyed
    // here, unless it refuses; then it is still given out.
    return manager->Duration() > 0 || !TryResetEvent(type, 0) ? manager : nullptr;
}

AbstractEventManager* GeneralEventManager::Find(EventType type, int eventId)
{
    auto found = managers.find(type);
    bool fits = found != managers.end() && (eventId == 0 || eventId == found->second->EventId());
    return fits ? found->second.get() : nullptr;
}

void GeneralEventManager::Init()
{
    managers.clear();
    CheckDuration();
    for (const EventEntity& event : EventDataHelper::Instance().GetAllEligibleEvents())
        ProcessData(event);
}

void GeneralEventManager::ProcessData(const EventEntity& event)
{
    EventType type = EventType(event.Type);
    AbstractEventManager* manager = Find(type, 0);
    if (!manager) {
        auto kind = kinds.find(event.Type);
        if (kind == kinds.end()) return;  // this version doesn't know it
        manager = (managers[type] = kind->second.Make()).get();
    }
    // A manager that runs already is used again: with rows 7 and 9 of one type it gets 7 first,
    // then 9.
    manager->ProcessData(event);
    // Only the first event sets the mark; 0 means that there is none.
    if (clockMark == 0) clockMark = ClockMarkNow();
}

void GeneralEventManager::ProcessEligibleEvents(EventType type)
{
    for (const EventEntity& event : EventDataHelper::Instance().GetAllEligibleEvents())
        if (EventType(event.Type) == type) ProcessData(event);
}

void GeneralEventManager::UpdateEventsFromBackend(const std::vector<wire::EventData>& all)
{
    EventDataHelper::Instance().UpdateEventsFromBackend(all);
    Changed();
}

void GeneralEventManager::ResetEvent(EventType type, int eventId)
{
    AbstractEventManager* manager = Find(type, eventId);
    if (!manager) return;
    manager->Reset();
    managers.erase(type);
}

void GeneralEventManager::ResetAndRemoveEvent(EventType type, int eventId)
{
    ResetEvent(type, eventId);
    EventDataHelper::Instance().RemoveEvent(eventId);
}

bool GeneralEventManager::TryResetEvent(EventType type, int eventId)
{
    AbstractEventManager* manager = Find(type, eventId);
    // Nothing runs that could refuse, so the caller may delete the row.
    if (!manager) return true;
    if (!manager->TryReset()) return false;
    managers.erase(type);
    return true;
}

void GeneralEventManager::CheckDuration()
{
    constexpr int Tolerance = 120;
    int mark = clockMark, current = ClockMarkNow();
    // With the mark taken at 1000 and the clock now at 800, the difference is 200, which is over
    // the limit; a clock that ran on makes it negative. The subtraction is in 64 bits so that it
    // can't overflow.
    if (mark == 0 || std::int64_t(current) - mark < Tolerance) return;
    LogManager::Warning(LogTags::Events,
                        "GeneralEventManager decided to reset events because of time difference {0} - {1}", current,
                        mark);
    std::erase_if(managers, [](auto& running) {
        int id = running.second->EventId();
        if (!running.second->TryReset()) return false;
        EventDataHelper::Instance().UpdateEventEligibleStatus(id, false);
        return true;
    });
    clockMark.Clear();
}

// No refusal counts here: every manager goes, and then the stored rows.
void GeneralEventManager::PlayerReset()
{
    for (auto& [type, manager] : managers)
        manager->ResetAfterLogout();
    managers.clear();
    clockMark.Clear();
    EventDataHelper::Instance().Reset();
}

}  // namespace game
