/*
 * Connects the game's signals to the analytics calls. `RegisterAnalytics` adds a listener for
 * levels, a start step, the stop function and handlers for spending, purchases, life hacks and
 * general events. The handlers pass their data on to `EventSender`, and for purchases to
 * `AdjustHelper` as well.
 */
#include "game/publisher/analytics/RegisterAnalytics.h"

#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelResult.h"
#include "game/core/outward/Analytics.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/publisher/analytics/AdjustHelper.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/publisher/analytics/WembaAnalytics.h"
#include "game/shell/start/StartSteps.h"

namespace game {

namespace {

struct LevelReports : ILevelListener {
    void LevelStarted(const Level& level) override
    {
        EventSender::SendLevelStartEvent(level.LevelNo, LevelBuilder::LevelStartType, level.Name);
    }
    void BoosterUsed(const std::string& name) override { EventSender::SendBoosterUse(name); }
    void LevelCompleted(const LevelResult& result) override
    {
        // A level that is won again isn't sent to `AdjustHelper`, while `LevelEnded` passes on its
        // record without such a test.
        if (result.IsFirstWin()) AdjustHelper::SendLevelEndEvent(result.LevelNo);
    }
    void LevelEnded(const LevelEndRecord& record) override { EventSender::SendLevelEndEvent(record); }
};

}  // namespace

void RegisterAnalytics()
{
    // Static, so that the listener outlives this function.
    static LevelReports levels;
    LevelListeners.Add(levels);
    StartSteps::Add(StartStep::Analytics, [] { WembaAnalytics::Instance().Init(); });
    Analytics::stop = EventSender::Dispose;
    Analytics::sent.Listen([](const AnalyticsEvent& event) {
        EventSender::SendEventThreaded(event.name, event.value, event.text1, event.text2);
    });
    // The refill status is read from the dialog when coins are spent, not when the handler is
    // registered.
    LevelLinks::CoinsSpent.Listen([](const Spending& spent) {
        EventSender::SendSpendingData(spent.What, spent.CoinsBefore, spent.Cost, spent.Success,
                                      OutOfLivesDialog::RefillStatus);
    });
    PurchaseLink::completed.Listen([](const CompletedPurchase& purchase) {
        EventSender::SendPurchaseAnalyticsData(purchase);
        // A first purchase reaches `AdjustHelper` twice: here as the first, and below as a
        // purchase like the others.
        if (purchase.isFirst) AdjustHelper::SendFirstPurchaseEvent(purchase);
        AdjustHelper::SendPurchaseEvent(purchase);
    });
    PurchaseLink::failed.Listen(
        [](const FailedPurchase& purchase) { EventSender::SendPurchaseAnalyticsData(purchase); });
    PlayerLink::sendLifeHackEvent.Listen(EventSender::SendLifeHackEvent);
}

}  // namespace game
