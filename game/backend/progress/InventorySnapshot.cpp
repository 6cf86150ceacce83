/*
 * Records what the player owns and later works out what has changed, so that the difference can be
 * laid on an inventory from the server. Now and OfNewPlayer give the starting point,
 * AddChangesSince subtracts it from a fresh snapshot, and Add applies the result within limits.
 * The loops share one table, so an item that is missing there is neither sent, compared nor added.
 * User type and unlimited life aren't plain counts and are handled apart.
 */
#include "game/backend/progress/InventorySnapshot.h"

#include <algorithm>

#include "game/core/Numbers.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"

namespace game {

namespace {

using Data = wire::InventoryMetaData;

/// What devices and server add up; `UserType` is not a number of things.
constexpr struct {
    InventoryItemType type;
    int (Data::*get)() const;
    void (Data::*set)(int);
} Counts[] = {
    {InventoryItemType::Anvil, &Data::anvil, &Data::set_anvil},
    {InventoryItemType::Bomb, &Data::bomb, &Data::set_bomb},
    {InventoryItemType::BoxingGlove, &Data::boxingglove, &Data::set_boxingglove},
    {InventoryItemType::Coins, &Data::coins, &Data::set_coins},
    {InventoryItemType::DiscoBall, &Data::discoball, &Data::set_discoball},
    {InventoryItemType::Dice, &Data::shuffle, &Data::set_shuffle},
    {InventoryItemType::Extra5Moves, &Data::extra5moves, &Data::set_extra5moves},
    {InventoryItemType::Hammer, &Data::hammer, &Data::set_hammer},
    {InventoryItemType::Rocket, &Data::rocket, &Data::set_rocket},
    {InventoryItemType::Stars, &Data::stars, &Data::set_stars},
    {InventoryItemType::Life, &Data::life, &Data::set_life},
};

}  // namespace

InventorySnapshot InventorySnapshot::Now()
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    InventorySnapshot now;
    // Stands before the loop, which reads the lives too: they have to be up to date by then.
    now.data.set_lifetime(lives.GetSyncTime());
    for (auto& count : Counts)
        (now.data.*count.set)(inventory.GetItemAmount(count.type));
    now.data.set_usertype(inventory.GetItemAmount(InventoryItemType::UserType));
    now.unlimitedGranted = inventory.GetItemAmount(InventoryItemType::UnlimitedLife);
    now.unlimitedLeft = lives.GetUnlimitedLifeTime();
    // Absent: the server's own count goes on. -1: there are none any more.
    if (!inventory.IsSynced(InventoryItemType::UnlimitedLife))
        now.data.set_unlimitedlife(now.unlimitedLeft > 0 ? now.unlimitedLeft : -1);
    return now;
}

InventorySnapshot InventorySnapshot::OfNewPlayer()
{
    InventorySnapshot initial;
    // Counts that aren't set stay 0, so whatever is owned of them later passes for gained.
    initial.data.set_coins(InventoryHelper::DefaultUserCoins);
    initial.data.set_life(Now().data.life());
    return initial;
}

bool InventorySnapshot::IsSame() const
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    return inventory.GetItemAmount(InventoryItemType::UserType) == data.usertype() &&
           std::ranges::all_of(Counts,
                               [&](auto& count) { return inventory.GetItemAmount(count.type) == (data.*count.get)(); });
}

bool InventorySnapshot::HasUnlimitedLifeChanged() const
{
    // Compares the seconds granted, not those left: the latter run down by themselves and would
    // look like a change.
    return InventoryHelper::Instance().GetItemAmount(InventoryItemType::UnlimitedLife) != unlimitedGranted;
}

bool InventorySnapshot::AddChangesSince(wire::InventoryMetaData& inventory) const
{
    if (IsSame() && !HasUnlimitedLifeChanged()) return false;
    const InventorySnapshot now = Now();
    wire::InventoryMetaData changes;
    // A difference may be negative: 100 coins then and 70 now give -30, which turns the server's
    // 500 into 470.
    for (auto& count : Counts)
        (changes.*count.set)((now.data.*count.get)() - (data.*count.get)());
    // Only after a change of the grant, or mere passing of time would be taken off the server's
    // value. With 3600 seconds left then and 4800 now, 1200 are added.
    if (HasUnlimitedLifeChanged()) changes.set_unlimitedlife(now.unlimitedLeft - unlimitedLeft);
    Add(inventory, changes);
    // Bits that are set on either side stay: 1 there and 2 here give 3.
    inventory.set_usertype(inventory.usertype() | now.data.usertype());
    // The time belongs to the count of lives, so the server's own is kept as long as the lives
    // haven't changed here.
    if (changes.life() != 0) inventory.set_lifetime(now.data.lifetime());
    return true;
}

void InventorySnapshot::Add(wire::InventoryMetaData& inventory, const wire::InventoryMetaData& changes)
{
    // 10 coins with a change of -30 end at 0, not at -20.
    for (auto& count : Counts)
        (inventory.*count.set)(std::max(0, SaturatedAdd((inventory.*count.get)(), (changes.*count.get)())));
    // The loop has only kept the lives from falling below 0; their upper limit comes here.
    inventory.set_life(std::min(inventory.life(), LifeStatusHelper::MaximumLifes));
    inventory.set_unlimitedlife(std::max(0, SaturatedAdd(inventory.unlimitedlife(), changes.unlimitedlife())));
}

}  // namespace game
