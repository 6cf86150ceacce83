#pragma once
#include <cstdint>
#include <utility>

#include "game/core/Service.h"
#include "game/core/stores/Stored.h"

namespace game {

/// Stored values that are read very often.
class FastPropertiesHelper : public Service<FastPropertiesHelper> {
public:
    static constexpr const char* KeySyncId = "KeySyncId";
    static constexpr const char* KeyIsInSocialTeam = "KeyIsInSocialTeam";
    static constexpr const char* KeyAskLifeAvailableTime = "KeyAskLifeAvailableTime";

    /// Travels with every request to the backend.
    int SyncId() const { return syncId; }
    void SetSyncId(int value) { syncId = value; }
    bool IsInSocialTeam() const { return isInSocialTeam; }
    /// Another account may have a team, until the chat has told.
    bool IsSocialTeamKnown() const { return isInSocialTeam.IsStored(); }
    void SetIsInSocialTeam(bool value) { isInSocialTeam = value; }
    /// Seconds since 1970 by the device's clock after which the player may ask for a life again.
    int GetAskLifeAvailableTime() const { return askLifeAvailableTime; }
    void UpdateAskLifeAvailableTime(std::int64_t time)
    {
        askLifeAvailableTime = std::in_range<int>(time) ? int(time) : 0;
    }

private:
    static inline Stored<int> syncId{KeySyncId, 0, ClearedBy::AccountChange};
    static inline Stored<bool> isInSocialTeam{KeyIsInSocialTeam, false, ClearedBy::AccountChange};
    static inline Stored<int> askLifeAvailableTime{KeyAskLifeAvailableTime};
};

}  // namespace game
