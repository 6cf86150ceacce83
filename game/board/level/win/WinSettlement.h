#pragma once
#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/board/level/LevelEndRecord.h"
#include "game/board/level/LevelResult.h"

namespace game {

class Level;

/// What the player gets for a won level, whatever becomes of the game meanwhile. A store that can't be written is tried
/// again.
class WinSettlement {
public:
    /// The star chest takes the stars of those who have won more than this level, until it holds so many.
    static constexpr int StarChestAfterLevel = 1, StarChestSize = 20;

    /// When the level begins: notes what the player has so far. What counts is what he has when he wins: another device
    /// may have brought him further.
    void Prepare(const Level& level);
    /// The last goal is reached: the life, the won level, its gifts and its stars so far, all or nothing.
    void Decide(const Level& level);
    /// The finale has paid: the final score and stars. Then the listeners hear of it.
    void Complete(const Level& level);

    const LevelResult& Result() const { return result; }

private:
    void Count(const Level& level);
    void NoteProgress();
    void StoreDecision();
    void StoreResult();
    void GiveGifts();
    static Routine Finish(WinSettlement win, LevelEndRecord record);

    LevelResult result;
    /// One that comes back now. None was taken during unlimited lives.
    bool hasCostLife = false;
    bool isDecided = false;
};

}  // namespace game
