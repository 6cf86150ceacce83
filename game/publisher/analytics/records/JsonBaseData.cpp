/*
 * Fills and serialises the fields that event records share, a derived record joining its own
 * fields onto its base's. Session ids are taken on construction, but league place and connection
 * stay 0 until FillChampionsLeagueData is called.
 */
#include "game/publisher/analytics/records/JsonBaseData.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/outward/PlayerLink.h"
#include "game/publisher/analytics/WembaAnalytics.h"

namespace game {

void JsonBaseData::FillChampionsLeagueData()
{
    const LeaguePlace league = PlayerLink::championsLeague();
    cl_stage = league.Stage;
    cl_id = league.LeagueId;
    online = NetworkHelper::IsThereConnection();
}

Json JsonBaseData::AsJson() const
{
    // Ids that a receiver may ask for.
    return {{"aid", nullptr},       {"device_id", nullptr}, {"app_version", app_version},
            {"cl_stage", cl_stage}, {"cl_id", cl_id},       {"online", online}};
}

JsonSessionData::JsonSessionData() : game_session_id(WembaAnalytics::Instance().SessionId())
{
    // Without an active level gameplay_id stays empty, and is still written.
    if (const Level* level = LevelBuilder::ActiveLevel()) gameplay_id = level->GameId;
}

Json JsonSessionData::AsJson() const
{
    return Join(JsonBaseData::AsJson(), {{"game_session_id", game_session_id}, {"gameplay_id", gameplay_id}});
}

}  // namespace game
