#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/routines/Routine.h"
#include "game/core/player/InventoryItemType.h"
#include "game/map/hud/displays/CoinsOnTheWay.h"

namespace game {

/// Something that a chest, an event or a claim gives. Lives are filled up, whatever the amount.
struct Reward {
    InventoryItemType Type = InventoryItemType::None;
    int Amount = 0;
    bool operator==(const Reward&) const = default;
};
/// In the order in which they are shown.
using Rewards = std::vector<Reward>;
/// For analytics, which doesn't mind the order.
std::map<InventoryItemType, int> AmountsOf(const Rewards& rewards);

/// Gives the rewards and runs `markTaken`, which stores that they can't be taken again: both or, when one of them fails
/// or the game is killed, neither. The coins count from now on, and are shown once they have flown to their bar.
CoinsOnTheWay Claim(const Rewards& rewards, const std::function<void()>& markTaken);

/// Shows the coins of a claim flying to their bar, and ends when the last one has landed. Where there is no map they
/// are just counted.
Routine FlyToBar(CoinsOnTheWay coins, int count);
/// Shows the boosters among them flying into the button of the next level.
void FlyToLevel(const Rewards& rewards);

}  // namespace game
