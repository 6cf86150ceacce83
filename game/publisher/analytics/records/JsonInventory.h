#pragma once
#include "game/core/player/PlayerReport.h"
#include "game/publisher/analytics/records/JsonEventData.h"
#include "game/publisher/analytics/records/RewardAmounts.h"

namespace game {

/// What the player owns.
struct JsonInventory {
    int HC = 0;  ///< coins
    int number_of_lives = 0, unlimited_lives_min = 0;
    int rocket = 0, bomb = 0, discoball = 0, hammer = 0, boxingglove = 0, anvil = 0, dice = 0;

    JsonInventory() = default;
    explicit JsonInventory(const PlayerReport& player);
    /// Now.
    void FillInventoryData() { *this = JsonInventory(PlayerReport::Now()); }
    Json AsJson() const;
};

/// The coins alone.
struct JsonSocialInventoryHC {
    int HC = 0;
    Json AsJson() const { return Json::object({{"HC", HC}}); }
};

/// What was in a level chest, a team chest or the prize of a team tournament.
struct JsonZiboChestGifts {
    int coin = 0, rocket = 0, bomb = 0, discoball = 0, hammer = 0, boxingglove = 0, anvil = 0, dice = 0;

    JsonZiboChestGifts() = default;
    explicit JsonZiboChestGifts(const RewardAmounts& rewards);
    Json AsJson() const;
};
using JsonTeamChestGifts = JsonZiboChestGifts;

/// The same for a star chest, and the prizes of the league and the star tournament.
struct JsonStarChestGifts : JsonZiboChestGifts {
    int life_refill = 0;  ///< 1 when lives were filled up

    JsonStarChestGifts() = default;
    explicit JsonStarChestGifts(const RewardAmounts& rewards);
    Json AsJson() const;
};

struct JsonDailyBonusGifts : JsonZiboChestGifts {
    int life = 0;

    JsonDailyBonusGifts() = default;
    explicit JsonDailyBonusGifts(const RewardAmounts& rewards);
    Json AsJson() const;
};

}  // namespace game
