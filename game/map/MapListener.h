#pragma once
#include "engine/core/Signal.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// For features that have something to do whenever the player comes to the map.
class IMapListener {
public:
    virtual ~IMapListener() = default;
    /// The scene is being made: the time to ask the backend what is new.
    virtual void MapEntered() {}
    /// The map has told all it had to tell, and can be touched.
    virtual void MapAnimationsCompleted() {}
};

struct MapListeners {
    static inline PerStart<Audience<IMapListener>> All;
};

}  // namespace game
