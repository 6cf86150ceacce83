#pragma once
#include <string>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

struct PurchaseEntity : Entity {
    std::string TransactionId, ProductId;
};

/// The store's purchases whose goods the player has received. Belongs to the device: whoever plays on it, nothing is
/// handed over twice.
class PurchaseDao : public Service<PurchaseDao>, public GenericDao<PurchaseEntity> {
public:
    PurchaseDao()
        : GenericDao("Purchases", {{"transactionId", "TEXT NOT NULL UNIQUE", &PurchaseEntity::TransactionId},
                                   {"productId", "TEXT NOT NULL", &PurchaseEntity::ProductId}})
    {
    }

    bool IsGranted(const std::string& transactionId) const
    {
        return Count("select count(*) as cnt from Purchases where transactionId=?", {transactionId}) > 0;
    }
    void Add(const std::string& transactionId, const std::string& productId)
    {
        PurchaseEntity purchase{{}, transactionId, productId};
        CreateEntity(purchase);
    }
};

}  // namespace game
