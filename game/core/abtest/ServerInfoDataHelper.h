#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/Stored.h"

namespace game {

/// What the backend last said about its levels and versions.
class ServerInfoDataHelper : public Service<ServerInfoDataHelper> {
public:
    static constexpr const char* KeyServerMaxLevel = "ServerMaxLevel";
    static constexpr const char* KeyServerVersion = "ServerVersion";
    static constexpr const char* KeyClientMinVersion = "ClientMinVersion";

    /// The highest level that the backend serves; 0 until it has told.
    int MaxLevel() const { return maxLevel; }
    std::optional<std::string> ServerVersion() const { return serverVersion.Find(); }
    /// The oldest client build that is still allowed, as a number.
    std::optional<std::string> ClientMinVersion() const { return clientMinVersion.Find(); }

    void UpdateServerInfo(int newMaxLevel, const std::string& newServerVersion, int minimumClientVersion)
    {
        maxLevel = newMaxLevel;
        serverVersion = newServerVersion;
        clientMinVersion = std::to_string(minimumClientVersion);
    }

private:
    static inline Stored<int> maxLevel{KeyServerMaxLevel};
    static inline Stored<std::string> serverVersion{KeyServerVersion}, clientMinVersion{KeyClientMinVersion};
};

}  // namespace game
