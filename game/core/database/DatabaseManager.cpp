/*
 * Sets up the database in the private folder and gives columns that a table should not have their
 * expected names.
 */
#include "game/core/database/DatabaseManager.h"

#include <algorithm>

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
    // A new manager counts as a change, so nothing remembered before it passes for current.
    ++changes;
}

void DatabaseManager::Init() const
{
    LogManager::Debug(LogTags::DatabaseManager, "DB is ready.");
}

void DatabaseManager::MendColumns(const std::string& table, const std::vector<std::string>& names)
{
    const std::vector<std::string> found = ExecuteQuery("select * from `" + table + "` limit 0").Columns;
    // Columns are matched by position: found `id, nbme` against wanted `id, name` renames `nbme`.
    // A found name that is wanted at another position is left alone.
    for (std::size_t i = 0; i < std::min(found.size(), names.size()); ++i) {
        if (std::ranges::find(names, found[i]) != names.end()) continue;
        LogManager::Fault(LogTags::DatabaseManager, "A column of {0} is called {1}", table, names[i]);
        ExecuteUpdate("alter table `" + table + "` rename column `" + found[i] + "` to `" + names[i] + "`");
    }
}

}  // namespace game
