#pragma once
#include <cstdint>

#include "game/core/Service.h"
#include "game/core/database/DatabaseManager.h"

namespace game {

/// Stored values that are read very often, remembered in memory.
class FastPropertiesHelper : public Service<FastPropertiesHelper> {
public:
    static constexpr const char* KeySyncId = "KeySyncId";
    static constexpr const char* KeyIsInSocialTeam = "KeyIsInSocialTeam";
    static constexpr const char* KeyAskLifeAvailableTime = "KeyAskLifeAvailableTime";

    /// Travels with every request to the backend.
    int SyncId();
    void SetSyncId(int value);
    bool IsInSocialTeam();
    void SetIsInSocialTeam(bool value);
    /// Seconds since 1970 by the device's clock after which the player may ask for a life again.
    int GetAskLifeAvailableTime() const;
    void UpdateAskLifeAvailableTime(std::int64_t time);
    void Reset();

private:
    Remembered<int> syncId;
    Remembered<bool> isInSocialTeam;
};

}  // namespace game
