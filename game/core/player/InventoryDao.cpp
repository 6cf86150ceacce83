/*
 * Maps the Inventory table, with one amount and one synced flag for an item type, to
 * InventoryItemEntity. Rows with synced 0 are what the backend has yet to hear of.
 */
#include "game/core/player/InventoryDao.h"

namespace game {

InventoryDao::InventoryDao()
    : GenericDao("Inventory", {{"itemId", "INTEGER NOT NULL", &InventoryItemEntity::ItemId},
                               {"amount", "INTEGER NOT NULL", &InventoryItemEntity::Amount},
                               {"synced", "INTEGER NOT NULL", &InventoryItemEntity::Synced}})
{
}

int InventoryDao::GetInventoryItemCount(InventoryItemType type) const
{
    return GetInventoryItemEntity(type).Amount;
}

InventoryItemEntity InventoryDao::GetInventoryItemEntity(InventoryItemType type) const
{
    auto found = CreateEntityFromSql("select * from Inventory where itemId=? limit 1", {std::int64_t(type)});
    // Without a row the entity has no Id and amount 0, so a count of 0 doesn't tell a missing row
    // from an empty one; HasInventoryItemCount does, by the Id.
    return found.value_or(InventoryItemEntity{{}, int(type)});
}

bool InventoryDao::AreThereUnsyncedItems() const
{
    return !Database().ExecuteQuery("select id from Inventory where synced=0 limit 1").IsEmpty();
}

void InventoryDao::MarkInventoriesAsSynced()
{
    Database().ExecuteUpdate("update Inventory set synced=1 where synced=0");
}

void InventoryDao::RemoveRowWithItemId(InventoryItemType type)
{
    Database().ExecuteUpdate("delete from Inventory where itemId=?", {std::int64_t(type)});
}

}  // namespace game
