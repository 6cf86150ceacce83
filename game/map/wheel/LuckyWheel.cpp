/*
 * Draws how a spin ends and adds its reward to the inventory.
 */
#include "game/map/wheel/LuckyWheel.h"

#include "engine/core/Random.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

LuckyWheel::Spin LuckyWheel::Draw()
{
    Spin spin{Random::Range(0, int(Rewards.size()))};
    // Seven eighths give segment (8 - 7) % 8 = 1, which holds the 100 coins.
    if (Random::Range(0, 100) < 8) spin.Eighths = 7;  // a hundred coins come more often
    return spin;
}

void LuckyWheel::Give(const Reward& reward)
{
    InventoryHelper::Instance().AddItemAmount(reward.Type, reward.Value, Sync::Soon);
}

}  // namespace game
