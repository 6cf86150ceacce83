/*
 * Turns level ends and purchases into named milestones and passes them to whoever listens to
 * Reached. Level milestones are remembered in OnceDataHelper, so each is sent once.
 */
#include "game/publisher/analytics/AdjustHelper.h"

#include "game/core/logging/LogManager.h"
#include "game/core/stores/OnceDataHelper.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::AdjustHelper> Tell;

constexpr struct {
    int Level;
    const char* Name;
} Milestones[] = {{1, AdjustHelper::LEVEL_1_END},
                  {5, AdjustHelper::LEVEL_5_END},
                  {15, AdjustHelper::LEVEL_15_END},
                  {30, AdjustHelper::LEVEL_30_END},
                  {45, AdjustHelper::LEVEL_45_END}};

}  // namespace

void AdjustHelper::SendLevelEndEvent(int levelNo)
{
    for (const auto& [level, name] : Milestones) {
        if (level != levelNo) continue;
        const std::string key = "LevelCompleted_" + std::to_string(level);
        // Winning level 5 stores "LevelCompleted_5" and sends LEVEL_5_END; winning it again stops
        // here, and level 6 matches no entry.
        if (OnceDataHelper::Instance().IsCompleted(key)) return;
        Tell("SendLevelEndEvent LevelId:{0}", level);
        OnceDataHelper::Instance().CompleteKey(key);
        Reached(name);
    }
}

void AdjustHelper::SendPurchaseEvent(const CompletedPurchase& purchase)
{
    Tell("SendPurchaseEvent Revenue:{0} Currency:{1}", purchase.price, purchase.currency);
    // Listeners get the name alone. Price and currency go only to the log.
    Reached(PURCHASE);
}

void AdjustHelper::SendFirstPurchaseEvent(const CompletedPurchase& purchase)
{
    Tell("SendFirstPurchaseEvent Revenue:{0} Currency:{1}", purchase.price, purchase.currency);
    Reached(FIRST_PURCHASE);
}

}  // namespace game
