#pragma once
#include <vector>

#include "game/map/steps/MapAnimation.h"

namespace game {

/// What the map shows one after another, and when.
enum class MapFlow {
    /// The server has found that the clock was turned for lives.
    LivesClock = 1,
    /// The player came back to a map that was there before.
    FocusIn = 2,
    AfterLevel = 4,
    /// The first map since the program started, without a level before it.
    FirstEntry = 8
};

/// The places in the flows. `MapSteps.inc` has their order.
enum class MapStep {
#define STEP(name, flows) name,
#include "game/map/steps/MapSteps.inc"
#undef STEP
};

class MapSteps {
public:
    /// A feature brings its step when it is registered, before the game starts. A place without one is passed over.
    static void Set(MapStep place, MapAnimation& step);
    static void Clear(MapStep place);
    static std::vector<MapAnimation*> Of(MapFlow flow);
};

}  // namespace game
