/*
 * Reads, writes and compares moments that carry a server time and a device time. Differences and
 * comparisons use the server's times only when both sides have one, since mixing the two clocks
 * would measure their offset rather than elapsed time.
 */
#include "game/core/clock/DoubleDate.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "game/core/Numbers.h"

namespace game {

namespace {

constexpr std::int64_t LastSecond = 253402300799;  // of the year 9999

double FromUnixTimeInSeconds(std::int64_t seconds)
{
    // NotSet itself is accepted, so an unset device date survives AsString and Parse. Anything
    // outside the range is logged and replaced by the device's present time.
    if (seconds >= std::int64_t(DoubleDate::NotSet) && seconds <= LastSecond) return double(seconds);
    engine::Log::Error("no date has the time " + std::to_string(seconds));
    return engine::Clock::Utc();
}

}  // namespace

std::optional<DoubleDate> DoubleDate::Parse(const std::string& text)
{
    std::size_t blank = text.find(' ');
    if (blank == text.npos) return {};
    std::int64_t online = ParseLong(std::string_view(text).substr(0, blank));
    std::int64_t offline = ParseLong(std::string_view(text).substr(blank + 1));
    // "0 1700000000" gives a device date alone. A device part of 0 is a real date, the start of
    // 1970, and counts as set.
    return DoubleDate(FromUnixTimeInSeconds(offline), online > 0 ? FromUnixTimeInSeconds(online) : NotSet);
}

std::string DoubleDate::AsString() const
{
    return std::to_string(IsOnlineDateSet() ? ToUnixTime(OnlineDate) : 0) + " " +
           std::to_string(ToUnixTime(OfflineDate));
}

std::string DoubleDate::ToString() const
{
    return "Online: " + std::to_string(ToUnixTime(OnlineDate)) +
           ", Offline: " + std::to_string(ToUnixTime(OfflineDate)) + " with Diff: " + std::to_string(Diff());
}

void DoubleDate::AddTime(double seconds)
{
    OfflineDate += seconds;
    if (IsOnlineDateSet()) OnlineDate += seconds;
}

double DoubleDate::operator-(const DoubleDate& earlier) const
{
    if (IsOnlineDateSet() && earlier.IsOnlineDateSet()) return OnlineDate - earlier.OnlineDate;
    return OfflineDate - earlier.OfflineDate;
}

double DoubleDate::Diff() const
{
    return std::abs(OnlineDate - OfflineDate);
}

bool DoubleDate::SmallerThan(const DoubleDate& bigger) const
{
    // The bounds are exclusive: by the server's clock, being 119 seconds later than `bigger` still
    // passes and 120 doesn't.
    if (IsOnlineDateSet() && bigger.IsOnlineDateSet()) return bigger.OnlineDate - OnlineDate > -120;
    return bigger.OfflineDate - OfflineDate > -30;
}

bool DoubleDate::CompareWithDiff(const DoubleDate& before, const DoubleDate& after)
{
    if (after.OfflineDate - before.OfflineDate <= -30) return false;
    if (!before.IsOnlineDateSet() || !after.IsOnlineDateSet()) return true;
    if (after.OnlineDate - before.OnlineDate < -120) return false;
    // The gap between the clocks may change by less than 15 minutes. If they agreed before and the
    // device is then put 20 minutes ahead, the gap grows from 0 to 1200 and the check fails.
    return std::abs(before.Diff() - after.Diff()) < 900;
}

std::int64_t DoubleDate::ToUnixTime(double date)
{
    return std::llrint(date);  // halves to the even neighbour
}

}  // namespace game
