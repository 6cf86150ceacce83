#pragma once
#include <memory>
#include <string>
#include <utility>

#include "engine/core/Guarded.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/publisher/analytics/EventSender.h"

namespace game {

// What the calls of `EventSender` are written with.

/// The next one to win.
inline int PlayersLevel()
{
    return LevelHelper::Instance().GetHighestLevelUserWon() + 1;
}

inline int Coins()
{
    return InventoryHelper::Instance().CachedCoin();
}

/// Makes the event's record.
template <class Record, class... Args>
Record& AttachPlain(EventData& event, const Args&... args)
{
    auto record = std::make_shared<Record>(args...);
    event.JsonData = record;
    return *record;
}

/// The same with the player's place in the league, as nearly all have it.
template <class Record, class... Args>
Record& Attach(EventData& event, const Args&... args)
{
    auto& record = AttachPlain<Record>(event, args...);
    record.FillChampionsLeagueData();
    return record;
}

/// Queues an event that `fill` completes. A fault is logged, and whoever reports goes on.
template <class Fill>
void Report(const std::string& name, Fill&& fill)
{
    Guarded("analytics", [&] {
        EventData event{.N = name, .L = PlayersLevel(), .St1 = std::to_string(UserIdHelper::Instance().UserId())};
        fill(event);
        EventSender::AddToQueue(std::move(event));
    });
}

}  // namespace game
