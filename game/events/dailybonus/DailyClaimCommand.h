#pragma once
#include "game/backend/calls/Command.h"
#include "game/events/dailybonus/DailyBonusHelper.h"

namespace game {

/// Tells the server that the player has taken the daily bonus. Repeated with every start until it has arrived.
class DailyClaimCommand : public CommandFor<wire::DailyClaimMessage, wire::DailyClaimResponseMessage> {
public:
    DailyClaimCommand() : CommandFor(wire::DAILY_CLAIM_MSG) {}
    /// The server would take a second report for one of the next bonus.
    bool IsValid() const override { return DailyBonusHelper::Instance().IsDailyBonusWaitingForClaim(); }

private:
    void Write(wire::DailyClaimMessage& message) override
    {
        message.set_duration(DailyBonusHelper::Instance().GetClaimDuration());
    }
    bool Succeeded(const wire::DailyClaimResponseMessage& answer) override
    {
        DailyBonusHelper::Instance().ClaimDailyBonus(answer.dailybonus() == 1);
        return true;
    }
};

}  // namespace game
