#pragma once
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// Where statistics of the publisher's own would listen; none are built in.
class AnalyticsManager {
public:
    static inline PerStart<engine::Signal<std::string>> Event;

    static void LevelFaild();
    static void LevelFinished();
    /// Where the player came from, as the attribution service tells it: an object with the texts media_source,
    /// campaign_id and campaign.
    static void JsonTest(const std::string& json);
};

}  // namespace game
