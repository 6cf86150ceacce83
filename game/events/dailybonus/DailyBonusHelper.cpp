/*
 * Decides whether the daily bonus is on offer and books the card taken. The server's last word is
 * kept in `isDailyBonusAvailable`, and the time of the claim in a stored property whose sync mark
 * says whether the server knows of it. Take stores an unsynced claim, which blocks a further bonus
 * until ClaimDailyBonus marks it as synced and takes over the server's new answer.
 */
#include "game/events/dailybonus/DailyBonusHelper.h"

#include "engine/core/Random.h"
#include "game/core/Numbers.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/SimpleSyncPropertiesDAO.h"
#include "game/events/live/AbstractEventManager.h"
#include "game/publisher/analytics/EventSender.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::DailyBonus> Tell;

/// They wait in the inbox, so that none is lost on a player who has enough.
void SendLives(int count)
{
    // One entry for each life. For the card with 5 lives `i` runs from 0 to 4 and sets entries
    // with the same time apart.
    for (int i = 0; i < count; ++i)
        InboxDAO::Instance().AddEntry("Daily Bonus", std::to_string(DeviceTime()), i, InboxDAO::DAILY_BONUS_LIVES_TYPE);
}

}  // namespace

std::string DailyBonusHelper::UserKey()
{
    // The user's id is part of the key, so players on one device have separate claims.
    return KeyDailyBonus + std::to_string(UserIdHelper::Instance().UserId());
}

bool DailyBonusHelper::IsDailyBonusAvailable()
{
    return isDailyBonusAvailable && LevelHelper::Instance().GetHighestLevelUserWon() >= MinLevel &&
           !IsDailyBonusWaitingForClaim();
}

Rewards DailyBonusHelper::GetDailyBonusRewards()
{
    using enum InventoryItemType;
    Rewards cards{{Coins, 50}, {Life, 5},      {Anvil, 1},  {Bomb, 1},  {BoxingGlove, 1},
                  {Dice, 1},   {DiscoBall, 1}, {Hammer, 1}, {Rocket, 1}};
    Random::Shuffle(cards);
    return cards;
}

std::optional<CoinsOnTheWay> DailyBonusHelper::Take(const Reward& card)
{
    if (!IsDailyBonusAvailable()) return {};
    Tell("Daily Bonus Reward: {0}", int(card.Type));
    bool isLives = card.Type == InventoryItemType::Life;
    // Lives are left out of the rewards passed on, as SendLives delivers them.
    CoinsOnTheWay coins = Claim(isLives ? Rewards{} : Rewards{card}, [&] {
        StoreClaim(false);
        if (isLives) SendLives(card.Amount);
    });
    EventSender::SendDailyBonusEvent(card.Type, card.Amount);
    // Comes after the claim is stored, so that listeners who ask again find the bonus gone.
    Changed();
    return coins;
}

void DailyBonusHelper::StoreClaim(bool isServerTold)
{
    SimpleSyncPropertiesDAO::Instance().UpdateOrCreateValueByKey(UserKey(), std::to_string(DeviceTime()), isServerTold);
}

bool DailyBonusHelper::IsDailyBonusWaitingForClaim()
{
    return !SimpleSyncPropertiesDAO::Instance().IsKeySynced(UserKey());
}

std::int64_t DailyBonusHelper::GetClaimDuration()
{
    std::int64_t taken = ParseLong(SimpleSyncPropertiesDAO::Instance().FindValueByKey(UserKey()).value_or(""));
    Tell("Claim request sent, Claim Time: {0}, Duration: {1}", taken, DeviceTime() - taken);
    // Both times come from the device, so a clock that is wrong by a constant amount cancels out.
    return DeviceTime() - taken;
}

void DailyBonusHelper::ClaimDailyBonus(bool isNextAvailable)
{
    // Has to come first: with the claim still waiting, InformDailyBonusAvailability would ignore
    // the answer.
    StoreClaim(true);
    InformDailyBonusAvailability(isNextAvailable);
}

void DailyBonusHelper::InformDailyBonusAvailability(bool available)
{
    bool waits = IsDailyBonusWaitingForClaim();
    Tell("Daily Bonus availability: {0}, Waiting for old Daily Bonus to claim: {1}", available, waits);
    if (waits) return;
    isDailyBonusAvailable = available;
    Changed();
}

}  // namespace game
