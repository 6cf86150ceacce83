/*
 * Deletes the keys of `PlayerPrefsKeys` from the device's preferences, going through a list kept
 * by hand: a key added to the header survives `RemoveAll` until it is listed here too.
 */
#include "game/core/stores/PlayerPrefsKeys.h"

#include "engine/files/Preferences.h"

namespace game {

void PlayerPrefsKeys::RemoveAll()
{
    for (const char* key : {EGO_COUNTER, REAL_TIME_SINCE_MARK, RESOLUTION_TIMEOUT, UNLOCKED_EPISODE, ENVIRONMENT,
                            GAME_PLAY_CRASH, LAST_LOG_FILE, NOTIFICATIONS_FLAG, INBOX_ERROR_PREFIX, LAST_DEVICE_ID,
                            CONSENT_INITIAL, CONSENT_STATUS, CONSENT_USERS, CONSENT_TIMESTAMP})
        engine::Preferences::Delete(key);
}

}  // namespace game
