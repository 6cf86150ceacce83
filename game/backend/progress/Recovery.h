#pragma once
#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/backend/progress/SyncFullCommand.h"

namespace game {

/// Brings the game back in line with the server.
class Recovery {
public:
    /// Asks for a full sync; the map is entered anew when the server's progress came.
    static void SyncFull();
    /// As soon as the player can see it; a scene change meanwhile is enough. Who is fetched out of a level gets its
    /// life back.
    static void ReloadMap();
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
