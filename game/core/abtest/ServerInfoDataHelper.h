#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/database/DatabaseManager.h"

namespace game {

/// What the backend last said about its levels and versions.
class ServerInfoDataHelper : public Service<ServerInfoDataHelper> {
public:
    static constexpr const char* KeyServerMaxLevel = "ServerMaxLevel";
    static constexpr const char* KeyServerVersion = "ServerVersion";
    static constexpr const char* KeyClientMinVersion = "ClientMinVersion";

    /// The highest level that the backend serves; 0 until it has told.
    int MaxLevel() { return Read().maxLevel; }
    const std::optional<std::string>& ServerVersion() { return Read().serverVersion; }
    /// The oldest client build that is still allowed, as a number.
    const std::optional<std::string>& ClientMinVersion() { return Read().clientMinVersion; }

    void UpdateServerInfo(int maxLevel, const std::string& serverVersion, int minimumClientVersion);

private:
    struct Info {
        int maxLevel = 0;
        std::optional<std::string> serverVersion, clientMinVersion;
    };
    const Info& Read();

    Remembered<Info> info;
};

}  // namespace game
