#pragma once
#include <string>
#include <vector>

#include "engine/core/Vector.h"
#include "engine/routines/Routine.h"

namespace game {

/// Fixed values of the build.
struct Constants {
    static constexpr int TotalLevel = 1800;
    static constexpr const char* Version = "3196";
    /// The day on which this version was made; the publisher's services know it by that.
    static constexpr const char* ApplicationVersion = "20240301";
    static constexpr int ScoreRemainingMovesLeft = 2000;
    static constexpr int ScoreBubbleCleared = 500;

    // Names for `PlayerLink::setPushTag`.
    static constexpr const char* PushFBTag = "FacebookId";
    static constexpr const char* PushLevelTag = "LevelTag";
    static constexpr const char* PushPayerTag = "PayerTag";
    static constexpr const char* PushUserIdTag = "UserIdTag";
    static constexpr const char* PushTeamIdTag = "TeamIdTag";
    static constexpr const char* PushTimezoneTag = "TimezoneTag";
    static constexpr const char* PushTcClaimedTag = "TcClaimedTag";
    static constexpr const char* PushVersionTag = "VersionTag";
    static constexpr const char* PushEnvironmentTag = "EnvironmentTag";

    /// Key of the player's country, and the one that counts when none is stored.
    static constexpr const char* Country = "Country";
    static constexpr const char* Local = "Local";

    static constexpr double SessionStartedNotificationTime = 2.0;
    /// Levels between two level chests.
    static constexpr int ZiboChestInterval = 10;
    static constexpr engine::Vec3 LocalCenterOfCube{0, -0.124f, 0};

    static constexpr engine::Seconds FiveSeconds{5};
    static constexpr engine::Seconds OneSecond{1};
    static constexpr engine::Seconds PointFiveSeconds{0.5};
    static constexpr engine::Seconds PointThreeSeconds{0.33};
    static constexpr engine::Seconds PointOneSecond{0.1};

    /// 2016-01-04 08:00 UTC in seconds since 1970: the start of the server's week 0.
    static constexpr double WeekStartDate = 1451894400;

    // Addresses come from the settings.
    static std::vector<std::string> SocketAdresses();
    static std::string SocketAddress();
    static std::string SocketHealthCheck();
    /// The game's page in the store.
    static std::string StoreUrlString();

    static constexpr bool IsBrelmDev = false;
    static constexpr bool IsEditor = false;
    static constexpr bool IsAndroid = true;
    static constexpr bool IsIOS = false;
};

}  // namespace game
