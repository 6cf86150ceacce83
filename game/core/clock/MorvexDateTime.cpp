/*
 * Estimates the server's time by adding the device time elapsed since the server last told it, and
 * uses the result to notice turned clocks. A reply goes through
 * UpdateServerTimeAndResetEarnedLifeCount, which sets the clock, compares the new present with the
 * stored latest moment and then resets the earned lives. The running clock is held in memory and
 * needs a reply in each run, while the last server time and the latest moment are stored.
 */
#include "game/core/clock/MorvexDateTime.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/core/database/Transaction.h"
#include "game/core/identity/Constants.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LifeStatusHelper.h"

namespace game {

namespace {

struct ServerClock : Service<ServerClock> {
    /// By the device's clock, when the server's time came.
    double setTime = 0;
    double serverTime = 0;
    bool ready = false;
};

int WeekAt(double date)
{
    // Seconds become hours and then weeks of 168 hours, with the fraction cut off: 10 days after
    // the start are 240 hours, which is week 1.
    return int((date - Constants::WeekStartDate) / 3600 / 168);
}

}  // namespace

DoubleDate MorvexDateTime::Now()
{
    const ServerClock& clock = ServerClock::Instance();
    double device = Clock::Utc();
    if (!clock.ready) return DoubleDate(device);
    // The elapsed time is never negative, so turning the device back can't take the server's time
    // below what it told. Told 1000 at device time 500, it is 1060 at 560 and still 1000 at 400.
    return DoubleDate(device, clock.serverTime + std::max(device - clock.setTime, 0.));
}

bool MorvexDateTime::IsSet()
{
    return ServerClock::Instance().ready;
}

void MorvexDateTime::UpdateTime(double serverTime)
{
    std::int64_t seconds = DoubleDate::ToUnixTime(serverTime);
    lastServerTime = seconds;
    LogManager::Debug(LogTags::MorvexDateTime, "Time from server is updated as:{0}", seconds);
    ServerClock& clock = ServerClock::Instance();
    clock.setTime = Clock::Utc();
    clock.serverTime = serverTime;
    clock.ready = true;
}

std::int64_t MorvexDateTime::RecordedServerTime()
{
    return lastServerTime;
}

int MorvexDateTime::GetServerWeek()
{
    return WeekAt(Now().EffectiveDate());
}

int MorvexDateTime::GetServerWeekTest(double date)
{
    // Takes `date` as the device's local time and shifts the present by its distance from the
    // local now, so the offset between server and device is kept.
    return WeekAt(Now().EffectiveDate() + date - (Clock::Utc() + Clock::UtcOffset()));
}

bool MorvexDateTime::SaveCurrentTimeAsLatest()
{
    DoubleDate now = Now();
    if (!now.IsOnlineDateSet()) return false;
    latestSeen = now;
    LogManager::Debug(LogTags::MorvexDateTime, "Previous time is set:{0}", now.AsString());
    return true;
}

void MorvexDateTime::ResetTime()
{
    if (SaveCurrentTimeAsLatest()) return;
    LogManager::Debug(LogTags::MorvexDateTime, "Resetting previous time since online date is not available.");
    // With nothing stored, the next RecordTime starts afresh instead of comparing with an old
    // moment.
    latestSeen.Clear();
}

void MorvexDateTime::RecordTime(const std::optional<std::string>& serverLifeTime)
{
    std::optional<DoubleDate> previous = latestSeen.Find();
    // The server's copy counts only when the device has none, and only if it holds a device date,
    // which CompareWithDiff needs.
    if (!previous && serverLifeTime) {
        LogManager::Debug(LogTags::MorvexDateTime, "No previous time in client, use from server.");
        previous = DoubleDate::Parse(*serverLifeTime);
        if (!previous)
            LogManager::Warning(LogTags::MorvexDateTime, "The server's life time is no date: {0}", *serverLifeTime);
        else if (previous->IsOfflineDateSet())
            latestSeen = *previous;
        else
            previous.reset();
    }
    if (!previous) {
        LogManager::Debug(LogTags::MorvexDateTime, "Saving previous time for the first time.");
        SaveCurrentTimeAsLatest();
    } else if (DoubleDate::CompareWithDiff(*previous, Now())) {
        LogManager::Debug(LogTags::MorvexDateTime, "Previous stored time was {0}", previous->AsString());
        SaveCurrentTimeAsLatest();
    } else {
        // The latest moment isn't replaced here, so later calls go on comparing with the one from
        // before the clock was turned.
        LifeStatusHelper::Instance().ResetUnlimitedLife();
    }
}

void MorvexDateTime::GoOffline()
{
    // Now gives no server date from here until the next UpdateTime; RecordedServerTime keeps its
    // value.
    ServerClock::Instance().ready = false;
}

void MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(std::int64_t serverTime,
                                                             const std::optional<std::string>& serverLifeTime)
{
    // Both count from the same server time, or lives that came back honestly would look stolen.
    Transaction transaction;
    // Has to come before RecordTime, which compares with Now and can save the present only once
    // the server's time is known.
    UpdateTime(double(serverTime) / 1000);
    RecordTime(serverLifeTime);
    LifeStatusHelper::Instance().ResetEarnedLifeCount();
    transaction.Commit();
}

}  // namespace game
