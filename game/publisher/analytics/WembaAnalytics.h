#pragma once
#include <cstdint>
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/Stored.h"

namespace game {

/// Starts the analytics, and knows since when the game is installed and whether the player has come back on its first
/// days.
class WembaAnalytics : public Service<WembaAnalytics> {
public:
    static constexpr const char* Key_InstallDate = "InstallDate";
    static constexpr const char* Key_DaysRetention = "DaysRetention";
    /// Who ends this level within two days is worth telling.
    static constexpr int FirstDaysLevel = 25;

    void Init();
    /// Of this run of the game.
    const std::string& SessionId() const { return sessionId; }
    void UpdateSessionId();

    /// After every start of a level.
    void SendRetentionEvents();
    void SendD1Level25();

private:
    static double HoursSinceInstall();

    std::string sessionId;
    /// Milliseconds since 1970 in UTC, at whole seconds.
    static inline Stored<std::int64_t> installDate{Key_InstallDate};
    /// A "1" for the first day and the second, and three for the third.
    static inline Stored<std::string> daysRetention{Key_DaysRetention};
};

}  // namespace game
