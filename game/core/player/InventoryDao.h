#pragma once
#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

struct InventoryItemEntity : Entity {
    int ItemId = 0, Amount = 0;
    /// 1: the backend has this amount.
    int Synced = 0;
};

/// The stored amounts. Used through `InventoryHelper`.
class InventoryDao : public Service<InventoryDao>, public GenericDao<InventoryItemEntity> {
public:
    InventoryDao();

    int GetInventoryItemCount(InventoryItemType type) const;
    /// One that is not stored when there is none.
    InventoryItemEntity GetInventoryItemEntity(InventoryItemType type) const;
    bool HasInventoryItemCount(InventoryItemType type) const { return GetInventoryItemEntity(type).Id.has_value(); }
    bool AreThereUnsyncedItems() const;
    void MarkInventoriesAsSynced();
    void RemoveRowWithItemId(InventoryItemType type);
};

}  // namespace game
