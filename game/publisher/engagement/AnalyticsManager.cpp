/*
 * Passes a lost level on to the advert counter and the saved data, and stores where the player
 * came from as preferences, which Engagement reads later.
 */
#include "game/publisher/engagement/AnalyticsManager.h"

#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "game/Prelude.h"
#include "game/core/logging/LogManager.h"
#include "game/publisher/adverts/AdvertCounters.h"
#include "game/publisher/records/DataSaveManager.h"

namespace game {

void AnalyticsManager::LevelFaild()
{
    AdvertCounters::LoseCount.Raise();
    DataSaveManager::Instance().GameFail();
}

void AnalyticsManager::LevelFinished()
{
    LogManager::Debug(LogTags::BrelmAnalytics, "Level finished");
}

void AnalyticsManager::JsonTest(const std::string& json)
{
    // With false as last argument, broken text gives a discarded value instead of an exception;
    // that is no object, so the next line catches it.
    auto data = nlohmann::json::parse(json, nullptr, false);
    if (!data.is_object()) return Log::Error("Nobody can read where the player came from");
    // A field that is absent or not a text leaves its stored preference as it was.
    for (auto [field, key] :
         {std::pair("media_source", "Media"), {"campaign_id", "CampaignId"}, {"campaign", "Campaign"}})
        if (auto text = data.find(field); text != data.end() && text->is_string())
            Preferences::Set(key, text->get<std::string>());
}

}  // namespace game
