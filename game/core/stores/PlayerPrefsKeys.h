/*
 * Names the texts under which values lie in the device's preferences, apart from the player's
 * database. Values on a device are found by these texts, so renaming a constant is harmless, but
 * changing its text loses what was saved.
 */
#pragma once

namespace game {

/// Keys of the device's preferences.
struct PlayerPrefsKeys {
    static constexpr const char* EGO_COUNTER = "KeyEgoCounter";
    static constexpr const char* REAL_TIME_SINCE_MARK = "RTSM";
    static constexpr const char* RESOLUTION_TIMEOUT = "Resolution_Timeout";
    static constexpr const char* UNLOCKED_EPISODE = "UnlockedEpisode";
    static constexpr const char* ENVIRONMENT = "Environment";
    static constexpr const char* GAME_PLAY_CRASH = "GamePlayCrash";
    // `SupportHelper` keeps the name of the player's log here and deletes the key when the name is
    // set to empty.
    static constexpr const char* LAST_LOG_FILE = "LastLogFile";
    static constexpr const char* NOTIFICATIONS_FLAG = "NotificationsFlag";
    /// Followed by the sender's id.
    static constexpr const char* INBOX_ERROR_PREFIX = "Inbox_Error_";
    static constexpr const char* LAST_DEVICE_ID = "LastDeviceId";
    static constexpr const char* CONSENT_INITIAL = "ConsentInitial";
    static constexpr const char* CONSENT_STATUS = "ConsentStatus";
    static constexpr const char* CONSENT_USERS = "ConsentUsers";
    static constexpr const char* CONSENT_TIMESTAMP = "ConsentTimestamp";

    /// Deletes all of these keys.
    static void RemoveAll();
};

}  // namespace game
