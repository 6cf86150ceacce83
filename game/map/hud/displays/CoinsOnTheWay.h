#pragma once
#include <algorithm>
#include <memory>

#include "game/core/player/InventoryHelper.h"

namespace game {

/// Coins that the player has been given but the bar doesn't show yet, because they still have to fly there. It shows
/// them when the last copy of this goes, whatever ends the flight.
class CoinsOnTheWay {
public:
    CoinsOnTheWay() = default;
    explicit CoinsOnTheWay(int amount) : share(std::make_shared<Share>(amount)) {}

    int Amount() const { return share ? share->amount : 0; }
    /// A part of them, to fly on its own.
    CoinsOnTheWay Split(int amount)
    {
        CoinsOnTheWay part(amount);
        share->Lower(amount);
        return part;
    }

private:
    struct Share {
        explicit Share(int amount) : amount(amount) { InventoryHelper::Instance().DelayedCoins += amount; }
        ~Share() { Lower(amount); }
        void Lower(int by)
        {
            amount -= by;
            int& delayed = InventoryHelper::Instance().DelayedCoins;
            delayed = std::max(0, delayed - by);
        }
        int amount;
    };
    std::shared_ptr<Share> share;
};

}  // namespace game
