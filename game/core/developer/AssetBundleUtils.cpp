/*
 * Builds the resource path of a map's page and loads its template in a routine, which reports
 * through a callback.
 */
#include "game/core/developer/AssetBundleUtils.h"

#include <cstdio>

#include "game/core/logging/LogManager.h"

namespace game {

namespace {
constexpr int Android = 11;
}

std::string AssetBundleUtils::GetPlatformFolderName(int platform)
{
    switch (platform) {
        case 0:
            return "OSX";
        case 7:
            return "Windows";
        case 8:
            return "iOS";
        case Android:
            return "Android";
        default:
            return "No matching Folder for platform";
    }
}

Routine AssetBundleUtils::LoadMapAsset(int mapId, std::function<void(const Template*)> completed)
{
    char number[16];
    std::snprintf(number, sizeof number, "%03d", mapId);
    // Map 7 gives "Maps/Android/map007/MapPage007"; numbers above 999 keep all their digits. The
    // Android folder is used whatever the device.
    const std::string path = "Maps/" + GetPlatformFolderName(Android) + "/map" + number + "/MapPage" + number;
    LogManager::Debug(LogTags::AssetBundleUtils, "LoadMapAsset > Path:{0}", path);
    auto load = Resources::LoadTemplate(path);
    co_await *load;
    if (!load->found) LogManager::Error(LogTags::AssetBundleUtils, "Loading bundle request failed!");
    // Called after a failure too, with null, so a waiting caller gets its answer.
    if (completed) completed(load->found);
}

}  // namespace game
