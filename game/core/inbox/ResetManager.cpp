#include "game/core/inbox/ResetManager.h"

#include "engine/core/Guarded.h"
#include "engine/files/SecretStore.h"
#include "game/Prelude.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/account/CloudService.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"

namespace game {

void ResetManager::Reset()
{
    FastPropertiesHelper::Instance().Reset();
    InventoryHelper::Instance().Reset();
    LevelHelper::Instance().Reset();
    UserSettings::Instance().Reset();
    UserIdHelper::Instance().Reset();
    OnceDataHelper::Instance().Reset();
    AbDataHelper::Instance().Reset();
    // One feature that fails keeps nothing of the old player in the others.
    Guarded("reset of the friends' scores", PlayerLink::resetFriendScores);
    Guarded("reset of the friends", PlayerLink::resetFriends);
    Guarded("reset of the chests", PlayerLink::resetChests);
    Guarded("reset of the level", PlayerLink::resetLevelBuilder);
    Guarded("reset of the champions league", PlayerLink::resetChampionsLeague);
    InboxDAO::Instance().Reset();
    Guarded("reset of the events", PlayerLink::resetEvents);
    Guarded("reset of the daily bonus", PlayerLink::resetDailyBonus);
}

void ResetManager::ResetAll()
{
    LogManager::Debug(LogTags::ResetManager, "Removing all old data.");
    InboxDAO::Instance().SaveToFile(std::to_string(UserIdHelper::Instance().UserId()));
    Reset();
}

void ResetManager::WipeAll()
{
    Reset();
    TruncateTables();
    PlayerPrefsKeys::RemoveAll();
    CloudService::ClearCloudData();
    PlayerLink::clearAnalytics();
    LogManager::Reset();
}

void ResetManager::TruncateTables()
{
    DatabaseManager& database = DatabaseManager::Instance();
    for (const char* table :
         {"PlayersLeaderboard", "TeamLeaderboard", "TeamChest", "simple_sync_properties", "simple_properties"})
        // Those of features that were never used don't exist yet.
        if (!database.ExecuteQuery("select 1 from sqlite_master where type='table' and name=?", {table}).IsEmpty())
            database.ExecuteUpdate(std::string("delete from ") + table);
    SecretStore::Delete(UserIdHelper::KeyOldUserToken);
    database.ForgetRemembered();
}

}  // namespace game
