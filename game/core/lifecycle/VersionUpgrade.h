#pragma once
#include "game/core/Service.h"

namespace game {

/// Knows which build ran here last, and moves what older builds stored elsewhere.
class VersionUpgrade : public Service<VersionUpgrade> {
public:
    static constexpr const char* KeyVersion = "Current_Version";

    /// Another build ran here before.
    bool IsUpgraded = false;
    /// No build ran here before. The map sets it back.
    bool IsNewInstall = false;

    /// Once at the start.
    void CheckVersionUpgrade() { CheckVersion(); }
    void CheckVersion();
    void ProcessVersionChange(int oldVersion, int newVersion);
    void MigrateLives();
    static void MigrateOldUsers();
};

}  // namespace game
