#pragma once
#include "game/backend/batches/BatchParts.h"
#include "game/board/level/LevelListener.h"
#include "game/core/Service.h"

namespace game {

/// The requests that the game sends by itself: when the map is entered, when the player comes back, and when a level is
/// won. What is in them, the features say: `BatchParts`.
class CommandManager : public Service<CommandManager>, public ILevelListener {
public:
    /// Also while the map is shown, to bring everything up to date.
    static void SendGameStartCommands();
    static void SendFocusInCommands();
    static void SendLevelWinCommands();
    /// The other occasions, which depend on nothing else.
    static void Send(Occasion occasion);
    void LevelCompleted(const LevelResult&) override { SendLevelWinCommands(); }

private:
    /// Occasions since the map was last entered: what they have told need not be told again.
    unsigned told = 0;
};

}  // namespace game
