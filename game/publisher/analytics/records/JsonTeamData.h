/*
 * Holds the records about creating, editing, joining and leaving a team, and about asking for and
 * giving lives. The creator fills the fields, and AsJson adds them to the shared ones. Leaving
 * extends joining and helping extends asking, so a field added to the first of a pair also appears
 * in the second.
 */
#pragma once
#include <cstdint>

#include "game/publisher/analytics/records/JsonBaseData.h"
#include "game/publisher/analytics/records/JsonInventory.h"

namespace game {

struct JsonTeamCreate : JsonBaseData {
    int required_level = 0;
    std::string country, badge_id, team_description;
    // Tells the coins alone and starts at 0; nothing here reads the player's real balance.
    JsonSocialInventoryHC inventory;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"required_level", required_level},
                                             {"country", country},
                                             {"badge_id", badge_id},
                                             {"team_description", team_description},
                                             {"inventory", inventory.AsJson()}});
    }
};

// Pairs new values with the earlier ones, which must be read before the edit is applied or both
// will be equal.
struct JsonTeamEdit : JsonBaseData {
    std::string country, badge_id, team_description, team_description_before;
    // The type has an earlier value only; the new one is not part of this record.
    int required_level = 0, required_level_before = 0, team_type_before = 0;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"country", country},
                                             {"badge_id", badge_id},
                                             {"team_description", team_description},
                                             {"team_description_before", team_description_before},
                                             {"required_level", required_level},
                                             {"required_level_before", required_level_before},
                                             {"team_type_before", team_type_before}});
    }
};

struct JsonTeamJoin : JsonBaseData {
    int team_member_count_after = 0;
    int team_score = 0;  ///< the members' levels together
    int weekly_helps = 0;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"team_member_count_after", team_member_count_after},
                                             {"team_score", team_score},
                                             {"weekly_helps", weekly_helps}});
    }
};

// The inherited count is the one after the change, so here it is the team without the player who
// left.
struct JsonTeamLeave : JsonTeamJoin {
    // 64 bits wide, unlike the int counts around it, and written as a number rather than a text.
    std::int64_t team_leader_id = 0;

    Json AsJson() const override { return Join(JsonTeamJoin::AsJson(), {{"team_leader_id", team_leader_id}}); }
};

struct JsonLifeAsk : JsonBaseData {
    int team_member_count = 0, weekly_helps = 0;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"team_member_count", team_member_count}, {"weekly_helps", weekly_helps}});
    }
};

// Adds the coins to the fields of the asking record, whose JSON it takes over whole.
struct JsonLifeHelp : JsonLifeAsk {
    JsonSocialInventoryHC inventory;

    Json AsJson() const override { return Join(JsonLifeAsk::AsJson(), {{"inventory", inventory.AsJson()}}); }
};

}  // namespace game
