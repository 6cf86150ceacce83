/*
 * Clears the player's state in three depths: `Reset` clears the values and helpers of the player,
 * `ResetAll` saves the inbox before that, and `WipeAll` goes on to shared tables, secrets,
 * preferences, cloud data and log. Listeners are told after the clearing, so they find the new
 * state.
 */
#include "game/core/inbox/ResetManager.h"

#include "engine/files/SecretStore.h"
#include "game/Prelude.h"
#include "game/core/account/CloudService.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerListener.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/Stored.h"

namespace game {

void ResetManager::Reset()
{
    ClearedValue::ClearAll();
    InventoryHelper::Instance().Reset();
    LevelHelper::Instance().Reset();
    UserIdHelper::Instance().Reset();
    OnceDataHelper::Instance().Reset();
    InboxDAO::Instance().Reset();
    PlayerListeners.Tell(&IPlayerListener::PlayerReset);
}

void ResetManager::ResetAll()
{
    LogManager::Debug(LogTags::ResetManager, "Removing all old data.");
    // Must come before `Reset`, which empties the inbox and sets the user id, the name of the
    // file, to 0.
    InboxDAO::Instance().SaveToFile(std::to_string(UserIdHelper::Instance().UserId()));
    Reset();
}

void ResetManager::WipeAll()
{
    Reset();
    TruncateTables();
    PlayerPrefsKeys::RemoveAll();
    CloudService::ClearCloudData();
    PlayerListeners.Tell(&IPlayerListener::PlayerWiped);
    // Last, so that what the steps before have logged goes too.
    LogManager::Reset();
}

void ResetManager::TruncateTables()
{
    DatabaseManager& database = DatabaseManager::Instance();
    // SQL can bind the name as a value in the query but not as the table of a `delete`, so there
    // it is joined into the text.
    for (const char* table :
         {"PlayersLeaderboard", "TeamLeaderboard", "TeamChest", "simple_sync_properties", "simple_properties"})
        // Those of features that were never used don't exist yet.
        if (!database.ExecuteQuery("select 1 from sqlite_master where type='table' and name=?", {table}).IsEmpty())
            database.ExecuteUpdate(std::string("delete from ") + table);
    for (const char* key : {UserIdHelper::KeyUserToken, UserIdHelper::KeyFacebookToken, UserIdHelper::KeyOldUserToken})
        SecretStore::Delete(key);
    // The cache may still hold the deleted tokens, and the next `WriteToDb` would store them
    // again.
    UserIdHelper::Instance().ReadFromDb();
}

}  // namespace game
