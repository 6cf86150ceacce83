/*
 * Keeps the backend's level limit and versions as properties in the database, read through one
 * cached copy that the first read fills and an update drops.
 */
#include "game/core/abtest/ServerInfoDataHelper.h"

#include "game/core/Numbers.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

const ServerInfoDataHelper::Info& ServerInfoDataHelper::Read()
{
    if (!info.Has()) {
        auto& properties = SimpleDbPropertyDao::Instance();
        info.Set({ParseInt(properties.FindValueByKey(KeyServerMaxLevel).value_or("")),
                  properties.FindValueByKey(KeyServerVersion), properties.FindValueByKey(KeyClientMinVersion)});
    }
    return info.Get();
}

void ServerInfoDataHelper::UpdateServerInfo(int maxLevel, const std::string& serverVersion, int minimumClientVersion)
{
    auto& properties = SimpleDbPropertyDao::Instance();
    properties.UpdateOrCreateValueByKey(KeyServerMaxLevel, std::to_string(maxLevel));
    properties.UpdateOrCreateValueByKey(KeyServerVersion, serverVersion);
    properties.UpdateOrCreateValueByKey(KeyClientMinVersion, std::to_string(minimumClientVersion));
    // Comes after the writes: the next Read then loads the new values, where a cached copy would
    // go on giving the old ones.
    info.Forget();
}

}  // namespace game
