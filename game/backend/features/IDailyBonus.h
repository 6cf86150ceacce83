#pragma once
#include <cstdint>

#include "game/backend/features/Feature.h"

namespace game {

struct IDailyBonus : Feature<IDailyBonus> {
    /// One was taken, and the server doesn't know yet.
    virtual bool IsDailyBonusWaitingForClaim() { return false; }
    /// Seconds since it was taken.
    virtual std::int64_t GetClaimDuration() { return 0; }
    /// The server knows of it now, and says whether the next one is there.
    virtual void ClaimDailyBonus(bool) {}
    /// Whether one is there; means nothing while a claim waits.
    virtual void InformDailyBonusAvailability(bool) {}
    virtual void PrepareDailyBonusDisplay() {}
};

}  // namespace game
