#pragma once
#include <vector>

#include "game/board/grid/MatchGroup.h"
#include "game/core/Hold.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"

namespace game {

class Level;

/// Watches the board every frame: marks cubes that would make a special item and specials that would combine, shuffles
/// a board without a move, and tells the level when the moves have run out.
class HintManager : public SceneSingleton<HintManager> {
public:
    /// Off where nobody looks: the board is watched only while it rests.
    static inline PerStart<bool> MarksWhileFalling = true;

    /// Nothing after the level is won.
    void EnableHints();
    void DisableHints() { isWatching = false; }
    bool IsWatching() const { return isWatching; }
    void DisableComboHints();
    void StopSpecialItemMarks();
    Hold BlockShuffle() { return shuffleBlocks.Take(); }

    void Update() override;

private:
    /// Marks the group's items. True when it shows a combination.
    bool ShowHints(const MatchGroup& group);
    void HandleDeadBoard(Level& level, bool canFire);
    /// A level is lost on the second of two frames: by then whatever has just landed, or the last move set off, has
    /// shown itself.
    bool IsSeenAgain();

    bool isWatching = true, comboHints = true;
    int lastLostCheck = 0;  // frame
    HoldCount shuffleBlocks;
    std::vector<MatchGroup> allMatches;
};

}  // namespace game
