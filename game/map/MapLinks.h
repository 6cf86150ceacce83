#pragma once
#include <functional>
#include <optional>

#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/core/stores/Stored.h"

namespace game {

/// What the map asks of the live events and the chests. They set the functions once, before the
/// game starts; until then the map shows what a player sees who is offline and in no event.
struct MapLinks {
    /// Stars of the last level that have not flown into their chest yet.
    static inline Slot<int()> StarCollectCount = [] { return 0; };
    /// A level chest can be opened.
    static inline Slot<bool()> HasLevelChest = [] { return false; };

    /// What came of signing in or out is still to be told, by a later step.
    static inline Slot<bool()> HasSignInNews = [] { return false; };

    // Champions league. Whether the player is in it, `LevelLinks` knows.
    /// Nothing to join, play or claim.
    static inline Slot<bool()> IsLeagueClosed = [] { return true; };
    static inline Slot<int()> NextStage = [] { return 1; };

    /// The player has received a purchase and has not been told so yet: no shop was open, or the game was killed. The
    /// map tells it once.
    static inline Stored<bool> RetryAppliedWithoutAnyAction{"RetryAppliedWithoutAnyAction"};

    /// Crowns won in a row, 0 to 3, now and before the last level.
    struct Crowns {
        int Stage = 0, PreviousStage = 0;
    };
    /// Nothing while no crown rush runs.
    static inline Slot<std::optional<Crowns>()> CrownRush = [] { return std::optional<Crowns>(); };
};

}  // namespace game
