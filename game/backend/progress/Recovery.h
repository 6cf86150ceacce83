#pragma once
#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/backend/progress/SyncFullCommand.h"
#include "game/core/tasks/Task.h"

namespace game {

/// Brings the game back in line with the server.
class Recovery {
public:
    /// Asks for a full sync; the map is entered anew when the server's progress came.
    static void SyncFull();
    /// A player who is fetched out of a level gets its life back. `lifeTime`: whether a scene change meanwhile is
    /// enough.
    static void ReloadMap(LifeTime lifeTime);
    /// The server has deleted this player: everything here goes too, and the game starts anew.
    static void Wipe();
    /// Asks the device for the way to the server, now and then.
    static void StartTraceroute();

private:
    static void ReloadMapIfNeeded(const FullSync& sync);
    static Routine WaitAndReloadMap();
    static Routine WaitAndWipe();
};

}  // namespace game
