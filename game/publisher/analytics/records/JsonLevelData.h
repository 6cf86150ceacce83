#pragma once
#include "game/publisher/analytics/records/JsonBaseData.h"
#include "game/publisher/analytics/records/JsonInventory.h"

namespace game {

struct LevelEndRecord;

struct JsonStartLevel : JsonSessionData {
    std::string device_model, os_version;
    std::string number_of_inbox_lives;
    JsonInventory inventory;
    int crown = -1;  ///< crowns won in a row; -1 while no crown rush runs

    JsonStartLevel();
    Json AsJson() const override;
};

struct JsonSessionDataWithInventory : JsonSessionData {
    JsonInventory inventory;

    JsonSessionDataWithInventory() { inventory.FillInventoryData(); }
    Json AsJson() const override;
};

struct JsonLevelEndInventory {
    JsonInventory inventory;
    int online = 0;
    int crown = -1;  ///< before the level; -1 while no crown rush runs

    void FillExtraData();
    Json AsJson() const;
};

struct JsonLevelEndData : JsonEventData {
    std::string app_version = JsonBaseData::AppVersion;
    int cl_stage = 0, cl_id = 0;
    std::string game_session_id, gameplay_id, user_id;
    int level = 0;  ///< negative for a stage of the champions league
    int level_max = 0;
    std::string level_name;
    int number_of_ego_shown = 0;  ///< offers of extra moves
    int result = 0;               ///< stars; 0 for lost, -1 for quit
    int user_score = 0;
    int moves_given = 0, moves_made = 0;
    int duration = 0;  ///< seconds
    std::string min_fps, avg_fps, max_fps;
    int under_50_fps = 0;  ///< seconds
    JsonLevelEndInventory data;

    explicit JsonLevelEndData(const LevelEndRecord& record);
    void FillChampionsLeagueData();
    Json AsJson() const override;
};

}  // namespace game
