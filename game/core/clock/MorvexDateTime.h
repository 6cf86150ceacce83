#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game/core/clock/DoubleDate.h"
#include "game/core/stores/Stored.h"

namespace game {

/// The server's clock: runs on from the last time that the server told.
class MorvexDateTime {
public:
    static constexpr const char* KeyServerPingTime = "ServerPingTime";
    static constexpr const char* KeyLastTime = "key_chc";

    static DoubleDate Now();
    /// Whether the server's time is known.
    static bool IsSet();
    /// Seconds since 1970.
    static void UpdateTime(double serverTime);
    /// The server's last time in seconds since 1970, also from earlier runs; 0 when there was none.
    static std::int64_t RecordedServerTime();
    /// Weeks begin on Mondays at 8:00 UTC.
    static int GetServerWeek();
    static int GetServerWeekTest(double date);

    /// Remembers now as the latest moment seen. False while the server's time is not known.
    static bool SaveCurrentTimeAsLatest();
    static void ResetTime();
    /// Ends unlimited lives when a clock was turned since the latest moment seen.
    static void RecordTime(const std::optional<std::string>& serverLifeTime = {});
    /// Only the device's clock counts from now on.
    static void GoOffline();
    /// For every reply that tells the server's time, in milliseconds since 1970.
    static void UpdateServerTimeAndResetEarnedLifeCount(std::int64_t serverTime,
                                                        const std::optional<std::string>& serverLifeTime);

private:
    static inline Stored<std::int64_t> lastServerTime{KeyServerPingTime};
    static inline Stored<DoubleDate> latestSeen{KeyLastTime};
};

}  // namespace game
