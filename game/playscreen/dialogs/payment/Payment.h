#pragma once
#include <functional>
#include <string>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

/// Something that coins are paid for.
struct Purchase {
    std::string What;  ///< "EGO-1", "Hammer"...
    int Price = 0;
    /// Hands it over. Stored together with the payment: neither happens alone.
    std::function<void()> Grant = [] {};
    /// Bundles of the coin shop hold it as well: who buys one there keeps his coins.
    bool IsInBundles = false;
    /// False when the visit to the coin shop, or its time, has brought it already.
    std::function<bool()> IsNeeded = [] { return true; };
};

/// False, and nothing paid, without enough coins.
bool PayNow(const Purchase& purchase);
/// Pays with coins. Without enough of them the coin shop opens first. False when it is still not paid then.
RoutineFor<bool> Pay(Purchase purchase);

}  // namespace game
