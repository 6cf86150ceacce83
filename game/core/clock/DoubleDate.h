#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace game {

/// A moment by two clocks: the server's, when it is known, and the device's. Both in seconds since 1970 in UTC.
struct DoubleDate {
    /// The first of January of the year 1.
    static constexpr double NotSet = -62135596800.0;

    double OnlineDate = NotSet;
    double OfflineDate = NotSet;

    DoubleDate() = default;
    explicit DoubleDate(double offline, double online = NotSet) : OnlineDate(online), OfflineDate(offline) {}
    /// From "online offline"; a part that is no number counts as 0, and an online one of 0 as not set. Nothing when the
    /// text has no blank.
    static std::optional<DoubleDate> Parse(const std::string& text);
    /// The text that `Parse` reads, in whole seconds.
    std::string AsString() const;
    std::string ToString() const;

    bool IsOnlineDateSet() const { return OnlineDate > NotSet; }
    bool IsOfflineDateSet() const { return OfflineDate > NotSet; }
    bool IsNotSet() const { return !IsOnlineDateSet() && !IsOfflineDateSet(); }
    double EffectiveDate() const { return IsOnlineDateSet() ? OnlineDate : OfflineDate; }

    void AddTime(double seconds);
    void SubstractTime(double seconds) { AddTime(-seconds); }
    /// Seconds, by the server's clock when both have it.
    double operator-(const DoubleDate& earlier) const;
    bool operator==(const DoubleDate&) const = default;
    /// Seconds between the two clocks.
    double Diff() const;

    /// Not later than `bigger`, allowing for 2 minutes by the server's clock and 30 seconds by the device's.
    bool SmallerThan(const DoubleDate& bigger) const;
    /// Whether `after` can follow `before`: no clock went back and the device's was not moved against the server's.
    static bool CompareWithDiff(const DoubleDate& before, const DoubleDate& after);

    static std::int64_t ToUnixTime(double date);
};

}  // namespace game
