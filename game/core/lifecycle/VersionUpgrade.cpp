/*
 * Compares the build number stored by the last run with this build's and, when they differ, runs
 * the data moves that lie between the two. CheckVersion stores the new number and sets the flags,
 * then ProcessVersionChange picks the steps, from the oldest build to the newest.
 */
#include "game/core/lifecycle/VersionUpgrade.h"

#include <algorithm>
#include <string>

#include "game/core/Numbers.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/database/DatabaseManager.h"
#include "game/core/identity/Constants.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/OnceDAO.h"
#include "game/core/stores/Stored.h"

namespace game {

void VersionUpgrade::CheckVersion()
{
    static Stored<int> version{KeyVersion};
    const int newVersion = ParseInt(Constants::Version);
    const int oldVersion = version;
    // Before anything moves: what fails once would fail at every start.
    version = newVersion;
    if (oldVersion == 0) IsNewInstall = true;
    if (oldVersion == newVersion) return;
    IsUpgraded = oldVersion != 0;
    ProcessVersionChange(oldVersion, newVersion);
}

void VersionUpgrade::ProcessVersionChange(int oldVersion, int newVersion)
{
    LogManager::Debug(LogTags::VersionUpgrade, "OLD:{0} NEW:{1}", oldVersion, newVersion);
    // Holds when the change crosses the given build: for 1431, going from 1431 to 1432 passes,
    // from 1432 to 1500 does not. A first install counts as 0 and can pass too, so the steps must
    // cope with having nothing to move.
    auto passes = [&](int version) { return oldVersion <= version && newVersion > version; };
    if (passes(1431)) MigrateLives();
    if (passes(1640)) MigrateOldUsers();
    if (passes(2594)) DatabaseManager::Instance().ExecuteUpdate("DROP TABLE IF EXISTS TempInventory");
    if (passes(2800)) InventoryHelper::Instance().RemovePiggyBankCoins();
    // Not after a step back to an older build.
    if (oldVersion < newVersion) AbDataHelper::Instance().RemoveUnusedEntries();
}

void VersionUpgrade::MigrateLives()
{
    static Stored<int> oldCount{"number_of_lifes"};
    if (!oldCount.IsStored()) return;
    const int lives = oldCount;
    // Lives above the maximum are dropped; clearing the key below keeps a second call from giving
    // them again.
    for (int i = 0; i < std::min(lives, LifeStatusHelper::MaximumLifes); ++i)
        LifeStatusHelper::Instance().IncreaseLife(Sync::Soon);
    oldCount.Clear();
    LogManager::Debug(LogTags::VersionUpgrade, "Lives Migrated > Lives Count{0}", lives);
}

void VersionUpgrade::MigrateOldUsers()
{
    for (const char* name : {"Start", "Open"}) {
        const std::string key = std::string("TutorialStarChest") + name;
        const int value = OnceDAO::Instance().FindValueByKey(key);
        LogManager::Debug(LogTags::MapTutorial, "Migrating old user data for {0} StarChestTutorial, Key is:{1}", name,
                          value);
        // Only a 1 is carried over; the old entry goes either way.
        if (value == 1) SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, "1");
        OnceDAO::Instance().DeleteByKey(key);
    }
}

}  // namespace game
