#include "game/core/database/DatabaseManager.h"

#include "game/core/device/MorvexNativeTools.h"
#include "game/core/logging/LogManager.h"

namespace game {

std::string DatabaseManager::FullDbPath()
{
    std::string folder = MorvexNativeTools::Instance().GetPrivateFolder();
    if (folder.empty()) LogManager::Error(LogTags::DatabaseManager, "First init MorvexNativeTools!");
    return folder + "/" + DbName;
}

DatabaseManager::DatabaseManager() : database(DbName, FullDbPath())
{
    ++changes;
}

void DatabaseManager::Init() const
{
    LogManager::Debug(LogTags::DatabaseManager, "DB is ready.");
}

}  // namespace game
