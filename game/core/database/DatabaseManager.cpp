#include "game/core/database/DatabaseManager.h"

#include "game/core/database/SqliteException.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/logging/LogManager.h"

namespace game {

std::string DatabaseManager::FullDbPath()
{
    std::string folder = MorvexNativeTools::Instance().GetPrivateFolder();
    if (folder.empty()) LogManager::Error(LogTags::DatabaseManager, "First init MorvexNativeTools!");
    return folder + "/" + DbName;
}

DatabaseManager::DatabaseManager() : database(DbName, FullDbPath()) {}

void DatabaseManager::Init() const
{
    LogManager::Debug(LogTags::DatabaseManager, "DB is ready.");
}

void DatabaseManager::Together(const std::function<void()>& work)
{
    if (together) return work();
    ExecuteUpdate("begin immediate");
    together = true;
    try {
        work();
        ExecuteUpdate("commit");
        together = false;
    } catch (...) {
        together = false;
        ForgetRemembered();
        try {
            ExecuteUpdate("rollback");
        } catch (const SqliteException&) {  // SQLite has done it already
        }
        throw;
    }
}

}  // namespace game
