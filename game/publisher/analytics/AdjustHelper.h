#pragma once
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"
#include "game/core/outward/PurchaseLink.h"

namespace game {

/// Tells a service that finds out which adverts bring players how far these come. None is built in: it would listen to
/// `Reached`, and know its own id for each of these names.
class AdjustHelper {
public:
    static constexpr const char* FIRST_PURCHASE = "FIRST_PURCHASE";
    static constexpr const char* FIRST_REVENUE = "FIRST_REVENUE";
    static constexpr const char* INIT_LOGIN = "INIT_LOGIN";
    static constexpr const char* LOGIN = "LOGIN";
    static constexpr const char* LEVEL_1_END = "LEVEL_1_END";
    static constexpr const char* LEVEL_5_END = "LEVEL_5_END";
    static constexpr const char* LEVEL_15_END = "LEVEL_15_END";
    static constexpr const char* LEVEL_30_END = "LEVEL_30_END";
    static constexpr const char* LEVEL_45_END = "LEVEL_45_END";
    static constexpr const char* PURCHASE = "PURCHASE";
    static constexpr const char* REVENUE = "REVENUE";
    static constexpr const char* LIFE_ASK = "LIFE_ASK";
    static constexpr const char* TEAM_JOIN = "TEAM_JOIN";
    static constexpr const char* D1_LEVEL25_END = "D1_LEVEL25_END";
    static constexpr const char* D1_RETENTION = "D1_RETENTION";
    static constexpr const char* D3_RETENTION = "D3_RETENTION";
    static constexpr const char* THREE_DAYS_RETENTION = "THREE_DAYS_RETENTION";

    static inline PerStart<engine::Signal<std::string>> Reached;

    /// At the first win of a level. Some levels count, each once for a player.
    static void SendLevelEndEvent(int levelNo);
    static void SendLifeAskEvent() { Reached(LIFE_ASK); }
    static void SendTeamJoinEvent() { Reached(TEAM_JOIN); }
    static void SendD1Level25EndEvent() { Reached(D1_LEVEL25_END); }
    static void SendDay1Retention() { Reached(D1_RETENTION); }
    static void SendDay3Retention() { Reached(D3_RETENTION); }
    static void Send3DaysRetention() { Reached(THREE_DAYS_RETENTION); }
    static void SendPurchaseEvent(const CompletedPurchase& purchase);
    static void SendFirstPurchaseEvent(const CompletedPurchase& purchase);
};

}  // namespace game
