#include "game/core/abtest/ServerInfoDataHelper.h"

#include "game/core/Numbers.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

ServerInfoDataHelper::ServerInfoDataHelper()
{
    auto& properties = SimpleDbPropertyDao::Instance();
    MaxLevel = ParseInt(properties.FindValueByKey(KeyServerMaxLevel).value_or(""));
    ServerVersion = properties.FindValueByKey(KeyServerVersion);
    ClientMinVersion = properties.FindValueByKey(KeyClientMinVersion);
}

void ServerInfoDataHelper::UpdateServerInfo(int maxLevel, const std::string& serverVersion, int minimumClientVersion)
{
    MaxLevel = maxLevel;
    ServerVersion = serverVersion;
    ClientMinVersion = std::to_string(minimumClientVersion);
    auto& properties = SimpleDbPropertyDao::Instance();
    properties.UpdateOrCreateValueByKey(KeyServerMaxLevel, std::to_string(maxLevel));
    properties.UpdateOrCreateValueByKey(KeyServerVersion, ServerVersion);
    properties.UpdateOrCreateValueByKey(KeyClientMinVersion, ClientMinVersion);
}

}  // namespace game
