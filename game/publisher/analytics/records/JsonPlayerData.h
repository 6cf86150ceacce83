/*
 * Holds the records about a player's name, a turned clock and the Facebook connection. They are
 * plain carriers: the creator sets the fields, and AsJson joins them onto the shared ones of the
 * base. Nothing here fills an inventory or the league place by itself, so what is not set goes out
 * as 0 or an empty text.
 */
#pragma once
#include "game/publisher/analytics/records/JsonBaseData.h"
#include "game/publisher/analytics/records/JsonInventory.h"

namespace game {

struct JsonChangeName : JsonBaseData {
    std::string old_name, new_name;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"old_name", old_name}, {"new_name", new_name}});
    }
};

struct JsonSocialNickname : JsonBaseData {
    std::string country;
    JsonSocialInventoryHC inventory;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"country", country}, {"inventory", inventory.AsJson()}});
    }
};

/// A clock that was turned: what the player had then, and what he was left with.
struct JsonLifeHack : JsonBaseData {
    // Stands beside the base's cl_stage, which can hold the other stage.
    int hacked_cl_stage = 0;
    // Both start as zeros and have to be filled at their own moments, since FillInventoryData
    // reads the present state.
    JsonInventory hacked_inventory, inventory;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"hacked_cl_stage", hacked_cl_stage},
                                             {"hacked_inventory", hacked_inventory.AsJson()},
                                             {"inventory", inventory.AsJson()}});
    }
};

struct JsonFacebookConnectData : JsonBaseData {
    int max_level_after = 0;
    std::string connect_from;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"max_level_after", max_level_after}, {"connect_from", connect_from}});
    }
};

// Extends the connect record, so max_level_after and connect_from are written here too.
struct JsonFacebookDisconnectData : JsonFacebookConnectData {
    std::string discon_type;

    Json AsJson() const override { return Join(JsonFacebookConnectData::AsJson(), {{"discon_type", discon_type}}); }
};

}  // namespace game
