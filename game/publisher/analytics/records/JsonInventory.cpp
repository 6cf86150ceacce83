/*
 * Turns a player report or a reward's amounts into flat counts, and those into JSON. The
 * constructors do the lookups, so the records hold plain numbers and AsJson needs neither source
 * again. An item that the source lacks counts as 0 and is still written, which keeps the set of
 * fields the same for every reward of one kind.
 */
#include "game/publisher/analytics/records/JsonInventory.h"

namespace game {

namespace {

int AmountOf(const RewardAmounts& rewards, InventoryItemType type)
{
    auto found = rewards.find(type);
    return found == rewards.end() ? 0 : found->second;
}

}  // namespace

// Whole minutes, rounded down: 90 seconds give 1, and 59 give 0.
JsonInventory::JsonInventory(const PlayerReport& player)
    : HC(player.coins), number_of_lives(player.lives), unlimited_lives_min(player.unlimitedSeconds / 60)
{
    // Looks up without inserting, as the report is const; a booster that is not listed gives 0.
    auto amount = [&](const char* booster) {
        auto found = player.boosters.find(booster);
        return found == player.boosters.end() ? 0 : found->second;
    };
    // The keys are the report's spelling, such as "discoBall" and "boxingGlove", while the JSON
    // names are all lower case.
    rocket = amount("rocket");
    bomb = amount("bomb");
    discoball = amount("discoBall");
    hammer = amount("hammer");
    boxingglove = amount("boxingGlove");
    anvil = amount("anvil");
    dice = amount("dice");
}

Json JsonInventory::AsJson() const
{
    return {{"HC", HC},
            {"number_of_lives", number_of_lives},
            {"unlimited_lives_min", unlimited_lives_min},
            {"rocket", rocket},
            {"bomb", bomb},
            {"discoball", discoball},
            {"hammer", hammer},
            {"boxingglove", boxingglove},
            {"anvil", anvil},
            {"dice", dice}};
}

JsonZiboChestGifts::JsonZiboChestGifts(const RewardAmounts& rewards)
    : coin(AmountOf(rewards, InventoryItemType::Coins)),
      rocket(AmountOf(rewards, InventoryItemType::Rocket)),
      bomb(AmountOf(rewards, InventoryItemType::Bomb)),
      discoball(AmountOf(rewards, InventoryItemType::DiscoBall)),
      hammer(AmountOf(rewards, InventoryItemType::Hammer)),
      boxingglove(AmountOf(rewards, InventoryItemType::BoxingGlove)),
      anvil(AmountOf(rewards, InventoryItemType::Anvil)),
      dice(AmountOf(rewards, InventoryItemType::Dice))
{
}

Json JsonZiboChestGifts::AsJson() const
{
    return {{"coin", coin},     {"rocket", rocket},           {"bomb", bomb},   {"discoball", discoball},
            {"hammer", hammer}, {"boxingglove", boxingglove}, {"anvil", anvil}, {"dice", dice}};
}

// A flag, not an amount: an entry of 3 lives gives 1 here, where JsonDailyBonusGifts gives 3.
JsonStarChestGifts::JsonStarChestGifts(const RewardAmounts& rewards)
    : JsonZiboChestGifts(rewards), life_refill(rewards.contains(InventoryItemType::Life))
{
}

Json JsonStarChestGifts::AsJson() const
{
    // AsJson is not virtual in the gift records, so it must be called on the record's own type for
    // the added field to appear.
    Json gifts = JsonZiboChestGifts::AsJson();
    gifts["life_refill"] = life_refill;
    return gifts;
}

JsonDailyBonusGifts::JsonDailyBonusGifts(const RewardAmounts& rewards)
    : JsonZiboChestGifts(rewards), life(AmountOf(rewards, InventoryItemType::Life))
{
}

Json JsonDailyBonusGifts::AsJson() const
{
    Json gifts = JsonZiboChestGifts::AsJson();
    gifts["life"] = life;
    return gifts;
}

}  // namespace game
