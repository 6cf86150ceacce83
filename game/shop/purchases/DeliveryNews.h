#pragma once
#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

/// Tells the player of goods that arrived when no shop was left to tell of them.
class DeliveryNews {
public:
    /// On the map as soon as nothing else is shown; otherwise the next map tells it.
    static void Tell();

private:
    static Routine TellOnMap();
};

}  // namespace game
