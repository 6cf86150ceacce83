/*
 * Brings the stored events in line with the server's list. A new or changed event is judged for
 * this player, written and, if eligible, handed to `GeneralEventManager`. Only then are the rows
 * gone through for events that aren't listed or aren't eligible, since that step needs the full
 * list of ids.
 */
#include "game/events/live/EventDataHelper.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "game/core/Numbers.h"
#include "game/core/clock/BitwiseUtils.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/events/live/GeneralEventManager.h"

namespace game {

namespace {

// The order matters: each value is the number of a bit in the event's filter.
enum Audience { FreePlayers, PayingPlayers, IOS, Android };

constexpr DebugLog<LogTags::Events> Tell;

}  // namespace

void EventDataHelper::UpdateEventsFromBackend(const std::vector<wire::EventData>& all)
{
    std::vector<int> stillThere;
    for (const wire::EventData& event : all) {
        // 0 can't be an id, since it stands for any event in `GeneralEventManager::Find`.
        if (!std::in_range<int>(event.id()) || event.id() <= 0) {
            LogManager::Error(LogTags::Events, "An event has the id {0}.", event.id());
            continue;
        }
        stillThere.push_back(int(event.id()));
        std::optional<EventEntity> stored = events.FindByPrimaryKey(int(event.id()));
        if (IsThereAnyChange(stored, event)) Store(event, stored.has_value());
    }
    RemoveOlderEvents(stillThere);
}

bool EventDataHelper::IsThereAnyChange(const std::optional<EventEntity>& stored, const wire::EventData& event)
{
    constexpr std::int64_t Tolerance = 5;
    if (!stored || stored->Version != event.version()) return true;
    // While its row stays, a refused event is judged again only with a new version, not when the
    // player has come further.
    if (stored->Eligible != 1) return false;
    // With a stored end of 1000 at time 900, a duration of 103 differs by 3 and is let be; 110
    // differs by 10 and is stored.
    return std::abs(stored->EndTime - DeviceTime() - event.duration()) > Tolerance;
}

void EventDataHelper::Store(const wire::EventData& event, bool isKnown)
{
    Tell("New or updated event ({0}) will be stored.", event.id());
    EventEntity row{{int(event.id())}, event.type(),      SaturatedAdd(DeviceTime(), event.duration()),
                    event.minlevel(),  event.maxlevel(),  event.filter(),
                    event.version(),   IsEligible(event), event.data()};
    isKnown ? events.UpdateEntity(row) : events.CreateEntity(row);
    if (!row.Eligible) return;
    Tell("Event ({0}) is eligible to be processed.", event.id());
    GeneralEventManager::Instance().ProcessData(row);
}

bool EventDataHelper::IsEligible(const wire::EventData& event)
{
    // A `most` of 0 sets no upper limit.
    auto isWithin = [](int value, int least, int most) { return value >= least && (most == 0 || value <= most); };
    if (!isWithin(ParseInt(Constants::Version), event.minclientversion(), event.maxclientversion())) return false;
    // The level after the highest one won: after 20, a `minlevel` of 21 is met.
    int level = LevelHelper::Instance().GetHighestLevelUserWon() + 1;
    if (!GeneralEventManager::IsForAllLevels(event.type()) && !isWithin(level, event.minlevel(), event.maxlevel()))
        return false;
    Audience payer = UserIdHelper::Instance().IsPaidUser ? PayingPlayers : FreePlayers;
    return BitwiseUtils::IsBitSet(event.filter(), Constants::IsIOS ? IOS : Android) &&
           BitwiseUtils::IsBitSet(event.filter(), payer);
}

void EventDataHelper::RemoveOlderEvents(const std::vector<int>& stillThere)
{
    GeneralEventManager& managers = GeneralEventManager::Instance();
    for (const EventEntity& event : events.FindAll()) {
        int id = *event.Id;
        if (std::ranges::find(stillThere, id) != stillThere.end()) {
            // The manager isn't asked here: the event ends even if there is something left to get.
            if (!event.Eligible) managers.ResetEvent(EventType(event.Type), id);
        } else if (managers.TryResetEvent(EventType(event.Type), id)) {
            // Reached also when no event with this id runs, so that such a row goes at once. A
            // refusal is tried again with the next list.
            Tell("Event ({0}) will be removed.", id);
            events.DeleteEntity(id);
        } else {
            Tell("Event ({0}) will be kept in the client.", id);
        }
    }
}

}  // namespace game
