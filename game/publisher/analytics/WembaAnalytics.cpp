/*
 * Opens a session's analytics and derives from the stored install time which first-days events
 * Adjust is sent. Init takes a session id, starts the sender and stores the install time if none
 * is stored yet. The sending methods choose their window by the hours since then, and the length
 * of the marks string tells which days are already counted.
 */
#include "game/publisher/analytics/WembaAnalytics.h"

#include "engine/core/Clock.h"
#include "game/Prelude.h"
#include "game/core/identity/ShortGuid.h"
#include "game/core/logging/LogManager.h"
#include "game/publisher/analytics/AdjustHelper.h"
#include "game/publisher/analytics/EventSender.h"

namespace game {

namespace {

constexpr std::int64_t Second = 1000;

template <class Work>
void Try(const char* failure, Work&& work)
{
    try {
        work();
    } catch (const std::exception& error) {
        LogManager::Warning(LogTags::BrelmAnalytics, failure, error.what());
    }
}

}  // namespace

void WembaAnalytics::Init()
{
    LogManager::Debug(LogTags::BrelmAnalytics, "Analytics Inited");
    UpdateSessionId();
    EventSender::Start();
    // Must precede the call below, which measures its hours from this date.
    if (!installDate.IsStored()) installDate = std::int64_t(Clock::Utc()) * Second;
    SendD1Level25();
}

void WembaAnalytics::UpdateSessionId()
{
    sessionId = ShortGuid::Hyphenated(ShortGuid::NewGuid());
}

double WembaAnalytics::HoursSinceInstall()
{
    // The stored milliseconds become seconds first: installed at 1000000 ms, a clock at 87400 s
    // gives 86400 / 3600 = 24 hours.
    return (Clock::Utc() - double(installDate.Get()) / Second) / 3600;
}

void WembaAnalytics::SendD1Level25()
{
    Try("Error Updating D1 Levels Error:{0}", [] {
        if (HoursSinceInstall() < 48) AdjustHelper::SendD1Level25EndEvent();
    });
}

void WembaAnalytics::SendRetentionEvents()
{
    Try("Error sending retention to Adjust Error:{0}", [] {
        const double hours = HoursSinceInstall();
        const std::string marks = daysRetention;
        if (hours >= 24 && hours < 48 && marks.empty()) {
            AdjustHelper::SendDay1Retention();
            daysRetention = marks + "1";
        } else if (hours >= 48 && hours < 72 && marks.size() == 1) {
            daysRetention = marks + "1";
        } else if (hours >= 72 && hours < 96 && marks.size() < 3) {
            AdjustHelper::SendDay3Retention();
            // Two marks mean a start on both earlier days; a missed day leaves fewer.
            if (marks.size() == 2) AdjustHelper::Send3DaysRetention();
            // Lengths 0, 1 and 2 become 3, 4 and 5, so no branch matches again.
            daysRetention = marks + "111";
        }
    });
}

}  // namespace game
