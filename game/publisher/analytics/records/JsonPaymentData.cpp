/*
 * Builds the records about spending coins, buying coins and purchases. Their constructors capture
 * the session, the player's level, the refill status and the inventory at that moment, so when a
 * record is created decides what it tells. Amounts, product and transaction details are left for
 * the creator to set. League place and connection also stay 0 until FillChampionsLeagueData is
 * called.
 */
#include "game/publisher/analytics/records/JsonPaymentData.h"

#include "game/core/player/LevelHelper.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/publisher/analytics/WembaAnalytics.h"
#include "game/shop/catalogue/ShopVisit.h"

namespace game {

namespace {

std::string PlayersLevel()
{
    // The level after the highest one won, as text: 41 won gives "42".
    return std::to_string(LevelHelper::Instance().GetHighestLevelUserWon() + 1);
}

}  // namespace

JsonSpendData::JsonSpendData()
    : game_session_id(WembaAnalytics::Instance().SessionId()),
      max_level(PlayersLevel()),
      if_life_refill(OutOfLivesDialog::RefillStatus)
{
    // A snapshot: coins spent after this line are still counted in it, so create the record on the
    // intended side of the payment.
    inventory.FillInventoryData();
}

Json JsonSpendData::AsJson() const
{
    return Join(JsonBaseData::AsJson(), {{"game_session_id", game_session_id},
                                         {"hc_before_spending", hc_before_spending},
                                         {"max_level", max_level},
                                         {"if_life_refill", if_life_refill},
                                         {"inventory", inventory.AsJson()}});
}

// The session and gameplay ids are set by the base's constructor.
JsonBuyCoinsData::JsonBuyCoinsData() : max_level(PlayersLevel()), if_life_refill(OutOfLivesDialog::RefillStatus)
{
    inventory.FillInventoryData();
}

Json JsonBuyCoinsData::AsJson() const
{
    return Join(JsonSessionData::AsJson(),
                {{"max_level", max_level}, {"if_life_refill", if_life_refill}, {"inventory", inventory.AsJson()}});
}

// The reason is copied from the shop visit now, so a later visit does not change this record.
JsonPurchaseData::JsonPurchaseData()
    : game_session_id(WembaAnalytics::Instance().SessionId()),
      trigger_reason(ShopVisit::TriggerReason),
      max_level(PlayersLevel()),
      if_life_refill(OutOfLivesDialog::RefillStatus)
{
    inventory.FillInventoryData();
}

Json JsonPurchaseData::AsJson() const
{
    // Texts that were not set, such as error_code, are written as empty strings rather than left
    // out.
    return Join(JsonBaseData::AsJson(), {{"game_session_id", game_session_id},
                                         {"product_id", product_id},
                                         {"error_code", error_code},
                                         {"hc_before_purchase", hc_before_purchase},
                                         {"trigger_reason", trigger_reason},
                                         {"max_level", max_level},
                                         {"if_life_refill", if_life_refill},
                                         {"transaction_id", transaction_id},
                                         {"orderId", orderId},
                                         {"inventory", inventory.AsJson()}});
}

}  // namespace game
