#pragma once
#include <array>

#include "game/core/player/InventoryItemType.h"

namespace game {

/// What the lucky wheel gives, and how a spin is paid.
class LuckyWheel {
public:
    static constexpr int Price = 50;
    static constexpr int UnlockedAfterLevel = 10;

    struct Reward {
        InventoryItemType Type;
        int Value;
    };
    /// Clockwise, the first at the top.
    static constexpr std::array<Reward, 8> Rewards{{{InventoryItemType::Bomb, 3},
                                                    {InventoryItemType::Coins, 100},
                                                    {InventoryItemType::Hammer, 1},
                                                    {InventoryItemType::Rocket, 3},
                                                    {InventoryItemType::Coins, 5},
                                                    {InventoryItemType::Coins, 10},
                                                    {InventoryItemType::DiscoBall, 1},
                                                    {InventoryItemType::Coins, 500}}};

    /// How a spin ends: the wheel turns this many eighths clockwise, besides whole turns.
    struct Spin {
        int Eighths = 0;
        int Segment() const { return (int(Rewards.size()) - Eighths) % int(Rewards.size()); }
        const Reward& Won() const { return Rewards[std::size_t(Segment())]; }
    };
    static Spin Draw();
    static void Give(const Reward& reward);
};

}  // namespace game
