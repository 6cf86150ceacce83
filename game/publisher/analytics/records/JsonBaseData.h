#pragma once
#include <string>

#include "game/publisher/analytics/records/JsonEventData.h"

namespace game {

/// What nearly all events tell: the build, and the player's place in the champions league.
struct JsonBaseData : JsonEventData {
    static constexpr const char* AppVersion = "9164";

    std::string app_version = AppVersion;
    int cl_stage = 0, cl_id = 0;  ///< 0 outside the league
    int online = 0;               ///< 1 when the device has a connection

    void FillChampionsLeagueData();
    Json AsJson() const override;
};

/// The run of the game and the attempt at a level that an event belongs to.
struct JsonSessionData : JsonBaseData {
    std::string game_session_id, gameplay_id;

    JsonSessionData();
    Json AsJson() const override;
};

}  // namespace game
