/*
 * Takes a snapshot of the player's progress, coins, lives and boosters from the helpers that own
 * them, and turns it into JSON. The snapshot is a plain copy that does not follow later changes,
 * which lets LifeHackHelper keep one with its finding.
 */
#include "game/core/player/PlayerReport.h"

#include <nlohmann/json.hpp>

#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"

namespace game {

PlayerReport PlayerReport::Now()
{
    // These names become the keys of the booster map and so of the JSON; renaming one changes what
    // readers of the report see.
    const std::pair<const char*, InventoryItemType> names[] = {
        {"hammer", InventoryItemType::Hammer},
        {"anvil", InventoryItemType::Anvil},
        {"boxingGlove", InventoryItemType::BoxingGlove},
        {"dice", InventoryItemType::Dice},
        {"paintBrush", InventoryItemType::PaintBrush},
        {"rocket", InventoryItemType::Rocket},
        {"bomb", InventoryItemType::Bomb},
        {"discoBall", InventoryItemType::DiscoBall},
        {"extra5Moves", InventoryItemType::Extra5Moves},
    };
    InventoryHelper& inventory = InventoryHelper::Instance();
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    PlayerReport report;
    report.highestLevel = LevelHelper::Instance().GetHighestLevelUserWon();
    report.coins = inventory.GetItemAmount(InventoryItemType::Coins);
    // Not a pure read: lives that have come back are given and stored here.
    report.lives = lives.CurrentLifeData().LivesCount;
    report.unlimitedSeconds = lives.GetUnlimitedLifeTime();
    for (auto [name, type] : names)
        report.boosters[name] = inventory.GetItemAmount(type);
    return report;
}

Inspection::Json PlayerReport::AsJson() const
{
    return {{"highestLevel", highestLevel},
            {"coins", coins},
            {"lives", lives},
            {"unlimitedSeconds", unlimitedSeconds},
            {"boosters", boosters}};
}

void PlayerReport::Register()
{
    // The snapshot is taken on each request, not at registration.
    Inspection::Register("player", [] { return Now().AsJson(); });
}

}  // namespace game
