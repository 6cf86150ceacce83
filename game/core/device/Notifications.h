#pragma once
#include <string>

namespace game {

/// Plans the device's notifications from the player's state when the game is left: reminders of days, lives, chests and
/// events that end. None comes between midnight and ten o'clock. Times are local, in seconds since 1970.
class Notifications {
public:
    static constexpr int OneHour = 3600;
    static constexpr int OneDay = 86400;
    static constexpr const char* InboxReminderNotificationKey = "InboxNotificationKey";
    static constexpr const char* StarChestReminderNotificationKey = "StarNotificationKey";
    static constexpr const char* ZiboChestReminderNotificationKey = "ZiboNotificationKey";

    /// Replaces all that are planned. Once a frame at most.
    static void Prepare();

    static bool IsBadTime(double time);
    /// The same time, or whole hours later when that leaves the quiet hours.
    static double DelayIfNeeded(double time);
    /// In seconds from now.
    static int GetTimeshiftedDelay(int targetDelay);
    /// Whether the reminder wasn't planned within the last day.
    static bool ShouldSetNotification(const std::string& key);
    static void SetNotificationKey(const std::string& key);
};

}  // namespace game
