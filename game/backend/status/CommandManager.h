#pragma once
#include "game/backend/calls/Batch.h"
#include "game/board/level/LevelListener.h"
#include "game/core/Service.h"

namespace game {

/// The requests that the game sends by itself: when the map is entered, when the player comes back, and when a level is
/// won.
class CommandManager : public Service<CommandManager>, public ILevelListener {
public:
    /// Also while the map is shown, to bring everything up to date.
    static void SendGameStartCommands();
    static void SendFocusInCommands();
    static void SendLevelWinCommands();
    void LevelCompleted(const LevelResult&) override { SendLevelWinCommands(); }

private:
    static void AddProgress(Batch& batch);
    static void AddLeague(Batch& batch, bool focusIn);
    static void AddTeamChest(Batch& batch);
    static void AddTeamTournament(Batch& batch);
    static void AddStarTournament(Batch& batch);

    // What the next start needs not ask or tell again.
    bool isServerInfoCalledWithPing = false, isLevelWinCommandsCalled = false;
};

}  // namespace game
