#pragma once
#include <optional>

#include "engine/core/Signal.h"
#include "game/core/Service.h"
#include "game/core/outward/PlayerListener.h"
#include "game/events/rewards/Reward.h"

namespace game {

/// The daily bonus: one of nine cards, once a day by the server's clock.
class DailyBonusHelper : public Service<DailyBonusHelper>, public IPlayerListener {
public:
    /// That has to be won.
    static constexpr int MinLevel = 25;
    static constexpr const char* KeyDailyBonus = "DailyBonus";

    bool IsDailyBonusAvailable();
    /// Whether it is may have changed.
    Signal<> Changed;

    /// What the cards hold, in a new order.
    static Rewards GetDailyBonusRewards();
    /// The card is the player's from now on. There is no other until the server says so: nothing then.
    std::optional<CoinsOnTheWay> Take(const Reward& card);

    /// One was taken, and the server doesn't know yet.
    bool IsDailyBonusWaitingForClaim();
    /// Seconds since it was taken.
    std::int64_t GetClaimDuration();
    /// The server knows of it now, and says whether the next one is there.
    void ClaimDailyBonus(bool isNextAvailable);
    /// Whether one is there; means nothing while a claim waits.
    void InformDailyBonusAvailability(bool available);
    void PlayerReset() override { isDailyBonusAvailable = false; }

private:
    static std::string UserKey();
    static void StoreClaim(bool isServerTold);

    /// As the server last said.
    bool isDailyBonusAvailable = false;
};

}  // namespace game
