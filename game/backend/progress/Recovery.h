#pragma once
#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/backend/progress/SyncFullCommand.h"

namespace game {

/// Brings the game back in line with the server.
class Recovery {
public:
    /// Asks for a full sync. When the server's progress came, an open map is entered anew; who plays a level finds it on
    /// the way back.
    static void SyncFull();
    /// Brings the player to his restored progress, also out of a level, whose life he gets back. A map that comes up
    /// meanwhile shows it already.
    static void FetchPlayer();
    /// The server has deleted this player: everything here goes too, and the game starts anew.
    static void Wipe();
    /// Asks the device for the way to the server, now and then.
    static void StartTraceroute();
    /// What follows a full sync that nobody has waited for.
    static void ReloadMapIfNeeded(const FullSync& sync);

private:
    static Routine WaitAndReloadMap();
    static Routine WaitAndFetchPlayer();
    static Routine WaitAndWipe();
};

}  // namespace game
