#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"

namespace game {

/// What the backend last said about its levels and versions.
class ServerInfoDataHelper : public Service<ServerInfoDataHelper> {
public:
    static constexpr const char* KeyServerMaxLevel = "ServerMaxLevel";
    static constexpr const char* KeyServerVersion = "ServerVersion";
    static constexpr const char* KeyClientMinVersion = "ClientMinVersion";

    /// The highest level that the backend serves; 0 until it has told.
    int MaxLevel = 0;
    std::optional<std::string> ServerVersion;
    /// The oldest client build that is still allowed, as a number.
    std::optional<std::string> ClientMinVersion;

    ServerInfoDataHelper();
    void UpdateServerInfo(int maxLevel, const std::string& serverVersion, int minimumClientVersion);
};

}  // namespace game
