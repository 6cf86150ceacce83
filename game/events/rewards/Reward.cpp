/*
 * Gives rewards to the player and shows them flying across the map. Claim stores everything in one
 * transaction and returns the coins that are still to be shown, which the caller passes on to
 * FlyToBar. FlyToLevel is for show only and changes no inventory. Without a map neither of the two
 * shows anything.
 */
#include "game/events/rewards/Reward.h"

#include "game/core/database/Transaction.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/map/MapManager.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/map/page/NewMapPage.h"

namespace game {

std::map<InventoryItemType, int> AmountsOf(const Rewards& rewards)
{
    std::map<InventoryItemType, int> amounts;
    // Rewards of the same type add up: 3 and 2 hammers become 5. Empty ones get no entry.
    for (const Reward& reward : rewards)
        if (reward.Type != InventoryItemType::None) amounts[reward.Type] += reward.Amount;
    return amounts;
}

CoinsOnTheWay Claim(const Rewards& rewards, const std::function<void()>& markTaken)
{
    int coins = 0;
    for (const Reward& reward : rewards)
        if (reward.Type == InventoryItemType::Coins) coins += reward.Amount;
    CoinsOnTheWay onTheWay(coins);
    // The mark and the rewards belong between here and Commit; a failure on the way leaves before
    // Commit is reached.
    Transaction claim;
    markTaken();
    for (const Reward& reward : rewards)
        if (reward.Type == InventoryItemType::Life)
            LifeStatusHelper::Instance().Refill();
        else
            InventoryHelper::Instance().AddItemAmount(reward.Type, reward.Amount, Sync::Soon);
    claim.Commit();
    return onTheWay;
}

Routine FlyToBar(CoinsOnTheWay coins, int count)
{
    auto* map = MapManager::InstanceOrNull();
    auto* flights = MapUIAnimationController::InstanceOrNull();
    if (!map || !flights || coins.Amount() <= 0) co_return;
    Run flight =
        flights->StartCoinCollectAnimation(std::move(coins), count, map->NewMapContent->CoinAnimationStartPosition);
    co_await flight;
}

void FlyToLevel(const Rewards& rewards)
{
    constexpr Vec3 AboveCoins{0, 1.5f};
    auto* map = MapManager::InstanceOrNull();
    auto* flights = MapUIAnimationController::InstanceOrNull();
    if (!map || !flights) return;
    std::vector<InventoryItemType> boosters;
    for (const Reward& reward : rewards)
        if (reward.Type != InventoryItemType::None && reward.Type != InventoryItemType::Coins &&
            reward.Type != InventoryItemType::Life && reward.Type != InventoryItemType::UnlimitedLife)
            boosters.push_back(reward.Type);
    flights->StartBoosterCollectAnimation(boosters, map->NewMapContent->CoinAnimationStartPosition + AboveCoins);
}

}  // namespace game
