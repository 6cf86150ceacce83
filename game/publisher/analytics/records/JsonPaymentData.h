/*
 * Declares the payment records, whose constructors fill in the player's state while the creator
 * sets the details of the payment.
 */
#pragma once
#include "game/publisher/analytics/records/JsonBaseData.h"
#include "game/publisher/analytics/records/JsonInventory.h"

namespace game {

struct JsonSpendData : JsonBaseData {
    std::string game_session_id;
    // Not derived from the inventory; it stays empty until the creator sets it.
    std::string hc_before_spending;  ///< coins
    std::string max_level;
    std::string if_life_refill;  ///< `OutOfLivesDialog::RefillStatus`
    JsonInventory inventory;

    JsonSpendData();
    Json AsJson() const override;
};

// Built on the session record, so it also tells gameplay_id, which the other two lack.
struct JsonBuyCoinsData : JsonSessionData {
    std::string max_level, if_life_refill;
    JsonInventory inventory;

    JsonBuyCoinsData();
    Json AsJson() const override;
};

struct JsonPurchaseData : JsonBaseData {
    std::string game_session_id, product_id, error_code;
    std::string hc_before_purchase;  ///< coins
    std::string trigger_reason;      ///< why the shop was opened
    std::string max_level, if_life_refill, transaction_id, orderId;
    JsonInventory inventory;

    JsonPurchaseData();
    Json AsJson() const override;
};

}  // namespace game
