#pragma once
#include <optional>

#include "game/publisher/analytics/records/JsonBaseData.h"
#include "game/publisher/analytics/records/JsonInventory.h"

namespace game {

/// A reward, and what the player owns with it.
template <class Gifts>
struct JsonRewardData : JsonBaseData {
    Gifts gifts;
    JsonInventory inventory;

    explicit JsonRewardData(const RewardAmounts& rewards) : gifts(rewards) { inventory.FillInventoryData(); }
    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"gifts", gifts.AsJson()}, {"inventory", inventory.AsJson()}});
    }
};
using JsonLevelChest = JsonRewardData<JsonZiboChestGifts>;
/// Also for the prizes of the league and the star tournament.
using JsonLevelStarChest = JsonRewardData<JsonStarChestGifts>;
using JsonDailyBonus = JsonRewardData<JsonDailyBonusGifts>;

struct JsonTeamChest : JsonBaseData {
    int star_count_goal = 0, star_count_collected = 0;
    std::optional<JsonTeamChestGifts> gifts;  ///< none for a chest that was not filled
    JsonInventory inventory;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(), {{"star_count_goal", star_count_goal},
                                             {"star_count_collected", star_count_collected},
                                             {"gifts", gifts ? gifts->AsJson() : Json()},
                                             {"inventory", inventory.AsJson()}});
    }
};

struct JsonTeamTournament : JsonBaseData {
    int member_count = 0;  ///< that share the prize
    JsonTeamChestGifts gifts;
    JsonInventory inventory;

    Json AsJson() const override
    {
        return Join(JsonBaseData::AsJson(),
                    {{"member_count", member_count}, {"gifts", gifts.AsJson()}, {"inventory", inventory.AsJson()}});
    }
};

}  // namespace game
