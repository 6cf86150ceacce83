/*
 * Builds the records for the start and the end of a level. The start record takes device, inbox
 * and inventory from the present state and extends the session fields. The end record copies the
 * attempt from a LevelEndRecord, then adds connection, crowns and league place as they are on
 * construction. It does not derive from the base record, so it borrows a temporary one for the
 * league and lists its shared fields itself.
 */
#include "game/publisher/analytics/records/JsonLevelData.h"

#include "engine/device/Device.h"
#include "game/board/level/LevelEndRecord.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogFormat.h"
#include "game/map/MapLinks.h"
#include "game/publisher/analytics/WembaAnalytics.h"

namespace game {

JsonStartLevel::JsonStartLevel()
    : device_model(Device::Model()), number_of_inbox_lives(std::to_string(InboxDAO::Instance().GetCount()))
{
    std::string system = Device::OperatingSystem();
    // Cuts the details in brackets: "System 9 (abc)" becomes "System 9 ", with the space kept.
    // Without a bracket find gives npos, and substr keeps the whole text.
    os_version = system.substr(0, system.find('('));
    inventory.FillInventoryData();
    if (auto crowns = MapLinks::CrownRush()) crown = crowns->Stage;
}

Json JsonStartLevel::AsJson() const
{
    return Join(JsonSessionData::AsJson(), {{"device_model", device_model},
                                            {"os_version", os_version},
                                            {"number_of_inbox_lives", number_of_inbox_lives},
                                            {"inventory", inventory.AsJson()},
                                            {"crown", crown}});
}

Json JsonSessionDataWithInventory::AsJson() const
{
    return Join(JsonSessionData::AsJson(), {{"inventory", inventory.AsJson()}});
}

void JsonLevelEndInventory::FillExtraData()
{
    // Filled for its connection flag alone; the league place is taken separately by
    // JsonLevelEndData.
    JsonBaseData now;
    now.FillChampionsLeagueData();
    online = now.online;
    // JsonStartLevel reads Stage instead; at the end the count from before this level is wanted.
    if (auto crowns = MapLinks::CrownRush()) crown = crowns->PreviousStage;
}

Json JsonLevelEndInventory::AsJson() const
{
    return {{"inventory", inventory.AsJson()}, {"online", online}, {"crown", crown}};
}

// The ids of attempt and player and the inventory come from the record, not from the active level
// or PlayerReport::Now().
JsonLevelEndData::JsonLevelEndData(const LevelEndRecord& record)
    : game_session_id(WembaAnalytics::Instance().SessionId()),
      gameplay_id(record.GameId),
      user_id(std::to_string(record.UserId)),
      level(record.LevelNo),
      level_max(record.LevelMax),
      level_name(record.LevelName),
      number_of_ego_shown(record.EgosShown),
      result(record.Result),
      user_score(record.Score),
      moves_given(record.MovesGiven),
      moves_made(record.MovesMade),
      duration(record.Duration),
      min_fps(TextOf(record.MinimumFps)),
      avg_fps(TextOf(record.AverageFps)),
      max_fps(TextOf(record.MaximumFps)),
      under_50_fps(record.SlowSeconds),
      data{JsonInventory(record.Player)}
{
    // The initialiser above sets only the inventory of data; this adds the connection and the
    // crowns.
    data.FillExtraData();
    FillChampionsLeagueData();
}

void JsonLevelEndData::FillChampionsLeagueData()
{
    JsonBaseData now;
    now.FillChampionsLeagueData();
    cl_stage = now.cl_stage;
    cl_id = now.cl_id;
}

Json JsonLevelEndData::AsJson() const
{
    // A field added to JsonBaseData does not appear here by itself and has to be added to this
    // list too.
    return {{"aid", nullptr},
            {"device_id", nullptr},
            {"app_version", app_version},
            {"cl_stage", cl_stage},
            {"cl_id", cl_id},
            {"game_session_id", game_session_id},
            {"gameplay_id", gameplay_id},
            {"user_id", user_id},
            {"level", level},
            {"level_max", level_max},
            {"level_name", level_name},
            {"number_of_ego_shown", number_of_ego_shown},
            {"result", result},
            {"user_score", user_score},
            {"moves_given", moves_given},
            {"moves_made", moves_made},
            {"duration", duration},
            {"min_fps", min_fps},
            {"avg_fps", avg_fps},
            {"max_fps", max_fps},
            {"under_50_fps", under_50_fps},
            {"data", data.AsJson()}};
}

}  // namespace game
