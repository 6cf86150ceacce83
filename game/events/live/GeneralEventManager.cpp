#include "game/events/live/GeneralEventManager.h"

#include <limits>

#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/events/crownrush/CrownRushEventManager.h"
#include "game/events/live/EventDataHelper.h"
#include "game/events/live/EventStash.h"

namespace game {

namespace {

/// Null for types that this version doesn't know.
std::unique_ptr<AbstractEventManager> CreateEventManager(EventType type)
{
    switch (type) {
        case EventType::CrownRush:
            return std::make_unique<CrownRushEventManager>();
        case EventType::StarTournament:
            return std::make_unique<StarTournamentEventManager>();
        case EventType::TeamChest:
            return std::make_unique<TeamChestEventManager>();
        case EventType::TeamTournament:
            return std::make_unique<TeamTournamentEventManager>();
        default:
            return nullptr;
    }
}

int ClockMarkNow()
{
    return int(std::numeric_limits<int>::max() - DeviceTime());
}

}  // namespace

CrownRushEventManager* GeneralEventManager::CrownRush()
{
    return Running<CrownRushEventManager>(EventType::CrownRush);
}

StarTournamentEventManager* GeneralEventManager::StarTournament()
{
    return Running<StarTournamentEventManager>(EventType::StarTournament);
}

TeamTournamentEventManager* GeneralEventManager::TeamTournament()
{
    return Running<TeamTournamentEventManager>(EventType::TeamTournament);
}

TeamChestEventManager* GeneralEventManager::TeamChest()
{
    bool hasReachedLevel = LevelHelper::Instance().GetHighestLevelUserWon() >= TeamChestEventManager::MinLevel;
    return hasReachedLevel ? Running<TeamChestEventManager>(EventType::TeamChest) : nullptr;
}

template <class Manager>
Manager* GeneralEventManager::Running(EventType type)
{
    AbstractEventManager* manager = Find(type, 0);
    if (!manager || (manager->Duration() <= 0 && TryResetEvent(type, 0))) return nullptr;
    return static_cast<Manager*>(manager);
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
        auto created = CreateEventManager(type);
        if (!created) return;
        manager = (managers[type] = std::move(created)).get();
    }
    manager->ProcessData(event);
    if (clockMark == 0) clockMark = ClockMarkNow();
}

void GeneralEventManager::ProcessEligibleEvents(EventType type)
{
    for (const EventEntity& event : EventDataHelper::Instance().GetAllEligibleEvents())
        if (EventType(event.Type) == type) ProcessData(event);
}

void GeneralEventManager::InsertTempEvents(EventType type)
{
    if (type == EventType::StarTournament) EventStash::BringBack(StarTournamentEventManager::TempKey());
    if (type == EventType::TeamTournament) EventStash::BringBack(TeamTournamentEventManager::TempKey());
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
    if (!manager) return true;
    if (!manager->TryReset()) return false;
    managers.erase(type);
    return true;
}

void GeneralEventManager::CheckDuration()
{
    constexpr int Tolerance = 120;
    int mark = clockMark, current = ClockMarkNow();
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

void GeneralEventManager::PlayerReset()
{
    for (auto& [type, manager] : managers)
        manager->ResetAfterLogout();
    managers.clear();
    clockMark.Clear();
    EventDataHelper::Instance().Reset();
}

}  // namespace game
