/*
 * Changes the player's amounts in the database and sees that the backend hears of them. Setting,
 * adding and spending read the row through InventoryDao and end in Store, which marks it unsynced
 * unless the backend sent the amount and, except for Sync::WithNext, asks for a sync.
 * InventoryChanged then starts one timer, SyncLater, that ends in Send; ForceSyncServerNow skips
 * the wait. In the other direction SyncInventoryFromBackend overwrites the stored amounts. The
 * shared syncPending and syncNumber keep requests from piling up and late replies from counting.
 */
#include "game/core/player/InventoryHelper.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/core/Numbers.h"
#include "game/core/database/Transaction.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryDao.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"

namespace game {

namespace {

constexpr double SyncDelay = 4;  // seconds

InventoryDao& Dao()
{
    return InventoryDao::Instance();
}

}  // namespace

InventoryHelper::~InventoryHelper()
{
    // SyncLater uses this object after its wait, so it must not outlive it.
    waiting.Stop();
}

int InventoryHelper::GetItemAmount(InventoryItemType type)
{
    if (!amounts.Has()) amounts.Set({});
    auto [amount, isNew] = amounts.Get().try_emplace(type);
    // The database is read only for a type that the map doesn't hold yet.
    if (isNew) amount->second = Dao().GetInventoryItemCount(type);
    return amount->second;
}

void InventoryHelper::Store(InventoryItemEntity& item, int amount, Sync sync)
{
    item.Amount = amount;
    if (sync != Sync::Known) item.Synced = 0;
    Dao().CreateOrUpdate(item);
    if (sync != Sync::WithNext) InventoryChanged();
}

void InventoryHelper::SetItemAmount(InventoryItemType type, int amount, Sync sync)
{
    if (amount < 0) LogManager::Error(LogTags::InventoryHelper, "A negative value can not be set for type:{0}", type);
    InventoryItemEntity item = Dao().GetInventoryItemEntity(type);
    Store(item, amount, sync);
    LogManager::Debug(LogTags::InventoryHelper, "Forced balance is {0} for {1}", amount, type);
}

int InventoryHelper::AddItemAmount(InventoryItemType type, int amount, Sync sync)
{
    InventoryItemEntity item = Dao().GetInventoryItemEntity(type);
    if (amount < 0)
        LogManager::Error(LogTags::InventoryHelper, "A negative value can not be added to balance for type {0}", type);
    if (amount <= 0) return item.Amount;
    Store(item, SaturatedAdd(item.Amount, amount), sync);
    LogManager::Debug(LogTags::InventoryHelper, "{0} added and new balance is {1} for {2}", amount, item.Amount, type);
    return item.Amount;
}

bool InventoryHelper::SpendItemIfPossible(InventoryItemType type, int amount, Sync sync)
{
    InventoryItemEntity item = Dao().GetInventoryItemEntity(type);
    // A negative amount is refused because subtracting it would add to the balance. Spending 0
    // succeeds.
    if (amount < 0 || item.Amount < amount) {
        LogManager::Debug(LogTags::InventoryHelper, "Not enough balance ({0}) for value {1} of type {2}", item.Amount,
                          amount, type);
        return false;
    }
    Store(item, item.Amount - amount, sync);
    if (type == InventoryItemType::Coins) PlayerLink::coinsSpent(amount);
    LogManager::Debug(LogTags::InventoryHelper, "{0} decreased and new balance is {1} for type {2}", amount,
                      item.Amount, type);
    return true;
}

bool InventoryHelper::IsSynced(InventoryItemType type) const
{
    return Dao().GetInventoryItemEntity(type).Synced == 1;
}

bool InventoryHelper::AreThereUnsyncedItems() const
{
    return Dao().AreThereUnsyncedItems();
}

void InventoryHelper::MarkInventoriesAsSynced()
{
    Dao().MarkInventoriesAsSynced();
}

bool InventoryHelper::IsUserTypeExists(int bits)
{
    // Looks for a wanted bit that is missing. With 1 stored, asking for 3 leaves 2, so false; with
    // 3 stored, asking for 1 leaves 0, so true.
    return (~GetItemAmount(InventoryItemType::UserType) & bits & 255) == 0;
}

void InventoryHelper::SetUserType(int bits, Sync sync)
{
    SetItemAmount(InventoryItemType::UserType, (GetItemAmount(InventoryItemType::UserType) | bits) & 255, sync);
}

void InventoryHelper::SetInitialValues()
{
    // Asks for the row, not the amount: a player who has spent all his coins has a row with 0 and
    // gets no second gift.
    if (!Dao().HasInventoryItemCount(InventoryItemType::Coins))
        SetItemAmount(InventoryItemType::Coins, DefaultUserCoins, Sync::Soon);
    if (!Dao().HasInventoryItemCount(InventoryItemType::Life))
        SetItemAmount(InventoryItemType::Life, DefaultUserLife, Sync::Soon);
}

void InventoryHelper::RemovePiggyBankCoins()
{
    Dao().RemoveRowWithItemId(InventoryItemType::PiggyBank);
}

void InventoryHelper::InventoryChanged()
{
    // Later changes join the running timer and don't prolong it: with changes at 0 and 3 seconds,
    // one request leaves at 4.
    if (syncPending) return;
    syncPending = true;
    ++syncNumber;
    waiting = RoutineRunner::Instance().Start(SyncLater(), nullptr);
}

Routine InventoryHelper::SyncLater()
{
    co_await RealSeconds{SyncDelay};
    bool hackCheck = LifeHackHelper::WaitHackCheck();
    // Looked at after the wait, since another request may have synced the rows in the meantime.
    if (hackCheck || !AreThereUnsyncedItems()) {
        LogManager::Debug(LogTags::InventoryHelper, "Sync will be ignored since not needed ({0}).", hackCheck);
        syncPending = false;
    } else {
        Send(false);
    }
}

void InventoryHelper::ForceSyncServerNow()
{
    LogManager::Debug(LogTags::InventoryHelper, "Force Sync Server Now!");
    waiting.Stop();
    // Cleared before sending, so that a change made while the forced request is under way starts a
    // timer of its own.
    syncPending = false;
    ++syncNumber;
    Send(true);
}

void InventoryHelper::Send(bool forced)
{
    PlayerLink::sendInventory([forced, number = syncNumber] {
        InventoryHelper& inventory = Instance();
        // A newer timer, a forced sync or a reset has raised syncNumber since; a late reply must
        // then leave the newer syncPending alone.
        if (number == inventory.syncNumber) inventory.syncPending = false;
        // Ends the holding back at once: real time minus -5 is at least 5, which
        // IsDeltaInventoryRecent no longer counts as recent.
        if (forced) DeltaInventorySyncTimeStamp = -5;
    });
}

void InventoryHelper::SyncInventoryFromBackend(BackendInventory& inventory, bool markInventoriesSynced)
{
    Transaction transaction;
    const std::pair<InventoryItemType, int> amounts[] = {
        {InventoryItemType::Coins, inventory.coins},
        {InventoryItemType::Anvil, inventory.anvil},
        {InventoryItemType::Bomb, inventory.bomb},
        {InventoryItemType::BoxingGlove, inventory.boxingGlove},
        {InventoryItemType::DiscoBall, inventory.discoBall},
        {InventoryItemType::Dice, inventory.shuffle},
        {InventoryItemType::Extra5Moves, inventory.extra5Moves},
        {InventoryItemType::Hammer, inventory.hammer},
        {InventoryItemType::Rocket, inventory.rocket},
        {InventoryItemType::UserType, inventory.userType},
        {InventoryItemType::Stars, inventory.stars},
        {InventoryItemType::UnlimitedLife, inventory.unlimitedLife},
    };
    // WithNext leaves the rows unsynced without starting a timer. They are marked further down if
    // the caller wants that; otherwise they stay unsynced and go out with a later request.
    for (auto [type, amount] : amounts)
        SetItemAmount(type, amount, Sync::WithNext);
    DelayedCoins = 0;

    // Lives aren't in the list above because they are stored along with their refill time. The
    // clamped number is also what the caller finds in his inventory afterwards.
    inventory.life = std::clamp(inventory.life, 0, LifeStatusHelper::MaximumLifes);
    LifeStatusHelper::Instance().UpdateLifeAndTimeFromBackend(inventory.life, inventory.lifeTime);

    // Has to follow the loop, which stores the UserType amount that this reads.
    bool paid = IsUserTypeExists(USER_TYPE_PAID);
    UserIdHelper::Instance().IsPaidUser = paid;
    if (paid) PlayerLink::setPushTag(Constants::PushPayerTag, "1");

    if (markInventoriesSynced) {
        DeltaInventorySyncTimeStamp = -5;
        // Marks every unsynced row, so it must come after the amounts and lives are written.
        MarkInventoriesAsSynced();
    }
    transaction.Commit();
}

bool InventoryHelper::IsDeltaInventoryRecent()
{
    return Clock::RealTime() - DeltaInventorySyncTimeStamp < MaxDeltaInventorySyncTime;
}

void InventoryHelper::Reset()
{
    waiting.Stop();
    syncPending = false;
    // A reply to a request from before the reset no longer matches and can't end a sync begun
    // after it.
    ++syncNumber;
    DelayedCoins = 0;
    Dao().RemoveAll();
}

}  // namespace game
